import { applySearchPaths, type ShellFiles } from './core/config/searchPaths.ts';
import { pageStorage, setStorage } from './engine/storage.ts';

// Must run before any file of the client is read. Otherwise the files of an update can't take precedence over those of
// the package.
setStorage(pageStorage());
applySearchPaths((globalThis as { fsUtils?: ShellFiles }).fsUtils);
void import('./main.ts');
