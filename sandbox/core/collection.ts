import { refuse } from './reply.ts'

export interface Row {
  id: number
}

/** A row that gets the next free id unless it brings its own. */
export type NewRow<Item extends Row> = Omit<Item, 'id'> & { id?: number }

/** One tenant's rows of one kind, oldest first. */
export class Table<Item extends Row> {
  readonly rows: Item[] = []
  private lastId = 0

  find(id: unknown): Item | undefined {
    return this.rows.find((row) => row.id === Number(id))
  }

  require(id: unknown): Item {
    return this.find(id) ?? refuse('记录不存在')
  }

  insert(fields: NewRow<Item>): Item {
    const row = { ...fields, id: fields.id ?? this.lastId + 1 } as Item
    this.lastId = Math.max(this.lastId, row.id)
    this.rows.push(row)
    return row
  }

  /** Takes any fields: records come back whole, with whatever the app added. */
  update(id: unknown, fields: object): Item {
    const row = this.require(id)
    return Object.assign(row, fields, { id: row.id })
  }

  remove(id: unknown) {
    this.rows.splice(this.rows.indexOf(this.require(id)), 1)
  }
}

export interface Tenant {
  id: number
  /** Where this back office listens, for rows that hold addresses. */
  origin: string
  tables: Map<string, Table<Row>>
}

/** `cars(tenant)` is that tenant's table of cars. */
export type Collection<Item extends Row> = (tenant: Tenant) => Table<Item>

export const collections = new Map<string, Collection<Row>>()

/** A seed may read other collections; they are seeded first. Tests reach the rows by `name`. */
export function defineCollection<Item extends Row>(
  name: string,
  seed: (tenant: Tenant) => NewRow<Item>[] = () => [],
): Collection<Item> {
  if (collections.has(name)) throw new Error(`Two collections are named "${name}"`)
  const collection: Collection<Item> = (tenant) => {
    const existing = tenant.tables.get(name)
    if (existing) return existing as Table<Item>
    const table = new Table<Item>()
    tenant.tables.set(name, table)
    for (const row of structuredClone(seed(tenant))) table.insert(row)
    return table
  }
  collections.set(name, collection)
  return collection
}
