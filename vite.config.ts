import { defineConfig } from 'vitest/config';

export default defineConfig({
  build: { target: 'es2022', chunkSizeWarningLimit: 1000 },
  test: { include: ['src/**/*.test.ts', 'localhall/**/*.test.ts', 'tools/**/*.test.ts'] },
});
