import { spawnSync } from 'node:child_process';
import { startVitest, type TestModule } from 'vitest/node';
import { findBrowser } from './browser.ts';

/** Minutes; a whole run takes about five. */
const LONGEST = 20;
/** How a run exits that was ended for hanging. */
const HUNG = 124;

/** Names the files that are still running when nobody believes in an end any more, and ends. */
function endWhatHangs() {
  const running = new Set<string>();
  const end = () => {
    console.log(`Not through after ${LONGEST} minutes:`, ...running);
    process.exit(HUNG);
  };
  setTimeout(end, LONGEST * 60_000).unref();
  return {
    onTestModuleQueued: ({ moduleId }: TestModule) => void running.add(moduleId),
    onTestModuleEnd: ({ moduleId }: TestModule) => void running.delete(moduleId),
  };
}

/** Types, lint and format, then the headless tests and those in a real browser. Arguments narrow the tests by path. */
export async function main(paths: string[]): Promise<void> {
  if (!paths.length && spawnSync('npm', ['run', '--silent', 'check'], { stdio: 'inherit' }).status) process.exit(1);
  const browser = findBrowser();
  if (!browser) {
    console.log('No browser on this machine: the tests in a browser are left out.');
    if (process.env.CI) process.exit(1);
  }
  const project = browser ? ['headless', 'browser'] : ['headless'];
  const run = await startVitest('test', paths, {
    run: true,
    watch: false,
    project,
    reporters: ['default', endWhatHangs()],
  });
  const tests = run.state.getTestModules().flatMap((module) => [...module.children.allTests()]);
  const count = (state: string) => tests.filter((test) => test.result().state === state).length;
  const broken = run.state.getTestModules().filter((module) => !module.ok()).length;
  await run.close();
  console.log(`${count('passed')} passed, ${count('failed')} failed`);
  process.exit(count('failed') || broken || !count('passed') ? 1 : 0);
}
