/** How the native shell's update component reports. */
export type UpdateEvent =
  | { kind: 'noLocalManifest' | 'manifestFailed' | 'upToDate' | 'finished' | 'passFailed' }
  | { kind: 'newVersion'; totalFiles: number; totalBytes: number }
  | { kind: 'progress'; percent: number; downloadedFiles: number; downloadedBytes: number }
  | { kind: 'fileFailed'; file: string; message: string };

export interface Manifest {
  packageUrl: string;
  remoteManifestUrl: string;
  remoteVersionUrl: string;
  version: string;
  assets: Record<string, { size: number; md5: string }>;
  searchPaths: string[];
  md5?: string;
}

/** Compares manifests, downloads what changed (at most 8 files at a time) and keeps it in its storage folder. */
export interface AssetsManager {
  loadLocal(manifest: Manifest, folder: string): void;
  check(hear: (event: UpdateEvent) => void): void;
  update(hear: (event: UpdateEvent) => void): void;
  /** Downloads once more what failed. */
  retry(): void;
  /** Stops reporting. */
  release(): void;
}

/** What the native shell offers for updates; a browser has none of it. */
export interface ShellUpdates {
  /** Ends in "/". */
  writablePath: string;
  exists(path: string): boolean;
  readText(path: string): string;
  writeText(path: string, text: string): void;
  searchPaths(): string[];
  setSearchPaths(folders: string[]): void;
  /** `newer` compares versions; a file counts only when `accept` finds its name fit and its MD5 is that of its entry. */
  manager(
    folder: string,
    newer: (local: string, remote: string) => boolean,
    accept: (name: string) => boolean,
  ): AssetsManager;
}

export const shellUpdates: { current: ShellUpdates | null } = { current: null };

/** A file of a manifest stays below the folder it is downloaded to. */
export function isFileName(name: string): boolean {
  return !!name && !/^[/\\]|^[A-Za-z]:|(^|[/\\])\.\.([/\\]|$)|\0/.test(name);
}

/** Only the leading whole number of a version counts. */
export function isNewer(local: string, remote: string): boolean {
  return Number.parseInt(remote, 10) > (Number.parseInt(local, 10) || 0);
}
