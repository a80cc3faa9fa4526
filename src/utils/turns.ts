/** For work that may overlap, of which only the latest counts. */
export function createTurns() {
  let latest = 0
  return {
    /** Supersedes every earlier turn. Gives the test of whether this one still counts. */
    take() {
      const turn = ++latest
      return () => turn === latest
    },
    /** Supersedes every turn without taking a new one. */
    cancel() {
      latest++
    },
  }
}
