// The app that this test runs against. Every process of tests has one of its own, with its own sandbox.
import { inject } from 'vitest'

export const url = inject('urls')[Number(process.env.VITEST_POOL_ID) - 1]!
