/** Events reported by the native shell's update component. */
export type UpdateEvent =
  | { kind: 'noLocalManifest' | 'manifestFailed' | 'upToDate' | 'finished' | 'passFailed' }
  | { kind: 'newVersion'; totalFiles: number; totalBytes: number }
  | { kind: 'progress'; percent: number; downloadedFiles: number; downloadedBytes: number }
  | { kind: 'fileFailed'; file: string; message: string };

/**
 * The list of a version's files. The app's package contains its own one as `src/hot-update/hall.json`, next to
 * `app.json` with the build time of the package in `time`. The control file (`ControlData`) announces a new version in
 * `hall`. The server's folder of this version contains the files, their list as `project.manifest`, and the same
 * without `assets` as `version.manifest`.
 */
export interface Manifest {
  packageUrl: string;
  remoteManifestUrl: string;
  remoteVersionUrl: string;
  version: string;
  assets: Record<string, { size: number; md5: string }>;
  searchPaths: string[];
  md5?: string;
}

/**
 * Native component that compares manifests, downloads changed files (at most 8 at a time) and keeps them in its storage
 * folder. It uses new files only once all of them have arrived; the folder is then the first of the search paths.
 */
export interface AssetsManager {
  /**
   * Sets the files to compare with. If the folder contains an older version, it is emptied: the app was replaced. The
   * same happens if the `project.manifest` in the folder has no version: one of the files is damaged.
   */
  loadLocal(manifest: Manifest, folder: string): void;
  check(listener: (event: UpdateEvent) => void): void;
  update(listener: (event: UpdateEvent) => void): void;
  /** Downloads the failed files again. */
  retry(): void;
  /** Stops reporting events. */
  release(): void;
}

/** The native shell's functions for updates, which are part of its object `fsUtils`. */
export interface ShellUpdates {
  /** Folder in which the shell stores downloaded files; ends in "/". */
  writablePath: string;
  exists(path: string): boolean;
  readText(path: string): string;
  writeText(path: string, text: string): void;
  searchPaths(): string[];
  setSearchPaths(folders: string[]): void;
  /**
   * `newer` compares versions. A file is accepted only if `accept` approves its name and its MD5 matches its manifest
   * entry.
   */
  manager(
    folder: string,
    newer: (local: string, remote: string) => boolean,
    accept: (name: string) => boolean,
  ): AssetsManager;
}

/** Returns null if there is no shell, or if it doesn't download updates. */
export function shellUpdates(): ShellUpdates | null {
  const { fsUtils } = globalThis as { fsUtils?: Partial<ShellUpdates> };
  return fsUtils?.manager ? (fsUtils as ShellUpdates) : null;
}

/** Returns null if the file is missing or unreadable. */
export function readManifest(path: string): Manifest | null {
  const shell = shellUpdates();
  try {
    return shell?.exists(path) ? JSON.parse(shell.readText(path)) : null;
  } catch {
    return null;
  }
}

/** Whether a file name from a manifest stays inside the download folder. */
export function isFileName(name: string): boolean {
  const isAbsolute = /^([/\\]|[A-Za-z]:)/.test(name);
  const leavesFolder = name.split(/[/\\]/).includes('..');
  return name !== '' && !isAbsolute && !leavesFolder && !name.includes('\0');
}

/** True if `remote` is newer. Only the whole numbers at the start of the versions are compared. */
export function isNewer(local: string, remote: string): boolean {
  return Number.parseInt(remote, 10) > (Number.parseInt(local, 10) || 0);
}
