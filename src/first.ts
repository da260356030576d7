import { type ShellFiles, settleSearchPaths } from './core/config/searchPaths.ts';
import { pageStorage, useStorage } from './engine/storage.ts';

// Files of an update can only stand in front of the package's own while none of the client has been read.
useStorage(pageStorage());
settleSearchPaths((globalThis as { fsUtils?: ShellFiles }).fsUtils);
void import('./main.ts');
