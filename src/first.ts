import { type ShellFiles, settleSearchPaths } from './core/config/searchPaths.ts';
import { pageStorage, useStorage } from './engine/storage.ts';

// Must run before any file of the client is read. Otherwise the files of an update can't take precedence over those of
// the package.
useStorage(pageStorage());
settleSearchPaths((globalThis as { fsUtils?: ShellFiles }).fsUtils);
void import('./main.ts');
