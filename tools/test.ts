import { spawnSync } from 'node:child_process';
import { startVitest, type TestModule } from 'vitest/node';
import { findBrowser } from './browser.ts';

/** Longest duration of a run, in minutes. A complete run takes about five. */
const MAX_MINUTES = 20;
/** Exit code of a run that was ended because it hung. */
const HUNG_EXIT_CODE = 124;

/** If a run takes longer than `MAX_MINUTES`, lists the files that are still running and ends the run. */
function createWatchdog() {
  const running = new Set<string>();
  const stopRun = () => {
    console.log(`Not through after ${MAX_MINUTES} minutes:`, ...running);
    process.exit(HUNG_EXIT_CODE);
  };

  setTimeout(stopRun, MAX_MINUTES * 60_000).unref();
  return {
    onTestModuleQueued: ({ moduleId }: TestModule) => void running.add(moduleId),
    onTestModuleEnd: ({ moduleId }: TestModule) => void running.delete(moduleId),
  };
}

/**
 * Runs the headless tests and those in a real browser. Arguments limit them by path; without any, types, lint and
 * format are checked first.
 */
export async function main(paths: string[]): Promise<void> {
  if (!paths.length) {
    const check = spawnSync('npm run --silent check', { stdio: 'inherit', shell: true });
    // There is no status if the check was killed, for example because the machine ran out of memory.
    if (check.status !== 0) process.exit(1);
  }

  const browser = findBrowser();
  if (!browser) {
    console.log('No browser on this machine: the tests in a browser are left out.');
    if (process.env.CI) process.exit(1);
  }

  const project = browser ? ['headless', 'browser'] : ['headless'];
  const testRun = await startVitest('test', paths, {
    run: true,
    watch: false,
    project,
    reporters: ['default', createWatchdog()],
  });

  const tests = testRun.state.getTestModules().flatMap((module) => [...module.children.allTests()]);
  const count = (state: string) => tests.filter((test) => test.result().state === state).length;
  const broken = testRun.state.getTestModules().filter((module) => !module.ok()).length;
  // For example a promise that nobody waited for and that was rejected. Vitest has printed them.
  const errors = testRun.state.getUnhandledErrors().length;

  await testRun.close();
  console.log(`${count('passed')} passed, ${count('failed')} failed`);
  process.exit(count('failed') || broken || errors || !count('passed') ? 1 : 0);
}
