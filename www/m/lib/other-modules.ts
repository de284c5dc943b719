import type { Loader } from './modules';

/** Modules that are seldom asked for by their id: the widget kit, data classes, the pages of the documentation. */
export default import.meta.glob(
  [
    '../ui/**/*.{ts,vue}',
    '../corvex/{models,collections}/**/*.ts',
    '../fenwold/docs/*/**/*.{ts,vue,md}',
    '!../**/*.test.ts',
    '!../**/*.d.ts',
    '!../**/*.doc.ts',
    '!../fenwold/docs/build/**',
  ],
  {},
) as Record<string, Loader>;
