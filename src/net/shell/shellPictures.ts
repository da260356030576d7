declare module '../../hub.ts' {
  interface Hub {
    /** Functions of the native shell for taking and saving screenshots. */
    shellPictures: {
      /** Folder for the app's own files, ending in "/". */
      writablePath: string;
      /** The last frame drawn: four bytes per pixel, starting with the bottom row. Null if there is none. */
      readScreen(): { width: number; height: number; pixels: Uint8Array } | null;
      /** Does nothing if the folder already exists. */
      makeFolder(folder: string): void;
      /** Returns full paths. */
      listFiles(folder: string): string[];
      removeFile(path: string): void;
      saveJpeg(path: string, pixels: Uint8Array, width: number, height: number): Promise<boolean>;
    };
  }
}

/** Used outside the shell, where there are no files to save a screenshot in. */
export const shellPictures = {
  writablePath: '',
  readScreen: () => null,
  makeFolder: () => {},
  listFiles: () => [],
  removeFile: () => {},
  saveJpeg: async () => false,
};
