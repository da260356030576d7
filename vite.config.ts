import { defineConfig } from 'vitest/config';
import { art } from './tools/art.ts';
import { fonts } from './tools/fonts.ts';

const headless = ['src/**/*.test.ts', 'localhall/**/*.test.ts', 'tools/**/*.test.ts'];

export default defineConfig({
  plugins: [fonts(), art()],
  build: { target: 'es2022', chunkSizeWarningLimit: 1000 },
  test: {
    // Long, so that a busy machine fails no test.
    testTimeout: 60_000,
    hookTimeout: 180_000,
    projects: [
      { extends: true, test: { name: 'headless', include: headless } },
      { extends: true, test: { name: 'browser', include: ['e2e/**/*.test.ts'] } },
    ],
  },
});
