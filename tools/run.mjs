// Runs a TypeScript file of this project under Node: installs the packages that are missing, then lets the bundler load it.
import { execSync } from 'node:child_process';
import { existsSync, statSync } from 'node:fs';
import { dirname, resolve } from 'node:path';
import { fileURLToPath } from 'node:url';

// On Windows, the test runner fails if the path begins with "c:" instead of "C:".
const root = dirname(dirname(fileURLToPath(import.meta.url))).replace(/^[a-z]:/, (drive) => drive.toUpperCase());
process.chdir(root);

const installed = 'node_modules/.package-lock.json';
if (!existsSync(installed) || statSync(installed).mtimeMs < statSync('package-lock.json').mtimeMs) {
  console.log('Installing packages ...');
  // With NODE_ENV=production, as in many containers, npm would leave out the packages that build the client.
  execSync('npm ci --include=dev --no-audit --no-fund', { stdio: ['ignore', 'ignore', 'inherit'] });
}

const [file, ...args] = process.argv.slice(2);
const { runnerImport } = await import('vite');
const { module } = await runnerImport(resolve(root, file), { configFile: resolve(root, 'vite.config.ts') });
await module.main(args);
