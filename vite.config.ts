import { defineConfig } from 'vitest/config';
import { fonts } from './tools/fonts.ts';
import { omitUnusedModules, refuseDeveloperTools } from './tools/lean.ts';
import { media } from './tools/media.ts';
import { canPreload, preloadClient, retryImports } from './tools/preloadClient.ts';

const headless = ['src/**/*.test.ts', 'localhall/**/*.test.ts', 'tools/**/*.test.ts'];

/**
 * Many small files take long to load, so files are grouped: one for the start, one for everything that several features
 * share, and one for each feature.
 */
const chunks = [
  { name: 'media', test: /virtual:media/, priority: 4 },
  {
    name: 'first',
    test: /modulepreload-polyfill|index\.html|src[\\/](?:first|core[\\/]config[\\/]searchPaths|engine[\\/](?:env|listFunctions|log|olderBrowsers|roundRect|storage|assets[\\/](?:importDownloaded|refetchScripts)))\.ts$/,
    priority: 3,
  },
  { name: 'start', tags: ['$initial' as const], priority: 2 },
  {
    name: 'shared',
    test: /src[\\/](?:engine(?![\\/](?:view[\\/])?space)|core|ui|net|services)[\\/]/,
    minShareCount: 2,
    priority: 1,
  },
  { name: 'hall', test: /src[\\/]hall[\\/]/, minShareCount: 2 },
  { name: 'table', test: /src[\\/]table[\\/]/, minShareCount: 2 },
];

/** Whether a script is always there before a window or a table is loaded. */
const isLoadedAtStart = (file: string) => /^assets\/(?:first|start|rolldown-runtime)-/.test(file);

// Test threads can't set their own time zone, so it is set for all of them. The players' time zone reveals code that
// wrongly takes the date from UTC.
if (process.env.VITEST) process.env.TZ = 'Asia/Shanghai';

export default defineConfig({
  plugins: [fonts(), media(), omitUnusedModules(), refuseDeveloperTools(), preloadClient(), retryImports()],
  build: {
    // Safari only knows the whole of ES2022 since version 16.4. Earlier ones can't read a file with static blocks.
    target: ['es2022', 'safari16'],
    chunkSizeWarningLimit: 1000,
    license: { fileName: 'licenses.md' },
    // client.js always keeps its name, but the files that it imports don't. If the first script listed them, a cached
    // copy of that script would fetch old files.
    modulePreload: {
      resolveDependencies: (file, needed, { hostType }) => {
        if (file === 'client.js') return [];
        // The list lacks the file itself if it needs no others.
        const files = hostType === 'js' ? [...new Set([file, ...needed])] : needed;
        return files.filter((name) => canPreload(name) && !isLoadedAtStart(name));
      },
    },
    rolldownOptions: {
      input: ['index.html', 'src/main.ts'],
      output: {
        codeSplitting: { groups: chunks },
        // An update replaces the client with a file of the same name.
        entryFileNames: ({ name }) => (name === 'main' ? 'client.js' : 'assets/[name]-[hash].js'),
        // The list of drawings and sounds keeps its name, too. Otherwise, all files that import it would get new names
        // with every changed drawing.
        chunkFileNames: ({ name }) => (name === 'media' ? 'media.js' : 'assets/[name]-[hash].js'),
      },
    },
  },
  test: {
    // These timeouts are long so that no test fails on a busy machine. They only end what hangs.
    testTimeout: 300_000,
    hookTimeout: 300_000,
    expect: { poll: { timeout: 120_000 } },
    projects: [
      {
        extends: true,
        test: { name: 'headless', include: headless, pool: 'threads', setupFiles: './testing/chance.ts' },
      },
      {
        extends: true,
        test: {
          name: 'browser',
          include: ['e2e/**/*.test.ts'],
          globalSetup: './tools/page.ts',
          // Drawing without a graphics card uses every CPU core, so these tests run after all others, one file at a
          // time.
          sequence: { groupOrder: 1 },
          fileParallelism: false,
        },
      },
    ],
  },
});
