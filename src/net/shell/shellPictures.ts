declare module '../../hub.ts' {
  interface Hub {
    /** Functions of the native shell for taking and saving screenshots. */
    shellPictures: {
      /** Folder for the app's own files, ending in "/". */
      writablePath: string;
      /**
       * Returns the picture on the screen: four bytes per pixel, starting with the bottom row. Null if there is none.
       */
      readScreen(): { width: number; height: number; pixels: Uint8Array } | null;
      /** Creates the folder. Does nothing if it already exists. */
      makeFolder(folder: string): void;
      /** Returns the full paths of the files in the folder. */
      listFiles(folder: string): string[];
      removeFile(path: string): void;
      saveJpeg(path: string, pixels: Uint8Array, width: number, height: number): Promise<boolean>;
    };
  }
}

/** Used instead of a native shell's functions, which don't exist yet. No screenshot can be taken with it. */
export const shellPictures = {
  writablePath: '',
  readScreen: () => null,
  makeFolder: () => {},
  listFiles: () => [],
  removeFile: () => {},
  saveJpeg: async () => false,
};
