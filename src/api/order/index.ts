export * from './backOffice'
export * from './lookups'
export * from './statistics'
export * from './tasks'
