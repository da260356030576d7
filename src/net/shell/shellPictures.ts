import { app, type Screenshot } from '../../engine/app.ts';

declare module '../../hub.ts' {
  interface Hub {
    /** Takes screenshots and saves them as files of the native app. */
    shellPictures: PictureFiles & { readScreen(): Screenshot | null };
  }
}

interface PictureFiles {
  /** Folder for the app's own files, ending in "/". */
  writablePath: string;
  /** Creates the folder. Does nothing if it already exists. */
  makeFolder(folder: string): void;
  /** Returns the full paths of the files in the folder. */
  listFiles(folder: string): string[];
  removeFile(path: string): void;
  saveJpeg(path: string, pixels: Uint8Array, width: number, height: number): Promise<boolean>;
}

/** Returns the native shell's file functions. Some of them may be missing, or all if there is no shell. */
const shellFiles = () => (globalThis as { fsUtils?: Partial<PictureFiles> }).fsUtils;

export const shellPictures = {
  get writablePath() {
    return shellFiles()?.writablePath ?? '';
  },
  readScreen: () => app.readScreen(),
  makeFolder: (folder: string) => shellFiles()?.makeFolder?.(folder),
  listFiles: (folder: string) => shellFiles()?.listFiles?.(folder) ?? [],
  removeFile: (path: string) => shellFiles()?.removeFile?.(path),
  saveJpeg: async (path: string, pixels: Uint8Array, width: number, height: number) =>
    (await shellFiles()?.saveJpeg?.(path, pixels, width, height)) ?? false,
};
