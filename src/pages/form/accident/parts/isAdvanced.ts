import { featureFlags } from '@/config'

/** Estimates, the inspection certificate and the business stages are switched on. */
export const isAdvanced = featureFlags.isFeatureEnabled('accidentAdvanced')
