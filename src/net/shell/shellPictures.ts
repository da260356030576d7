declare module '../../hub.ts' {
  interface Hub {
    /** What the native shell does for pictures of the screen. */
    shellPictures: {
      /** Folder for own files, with a "/" at its end. */
      writablePath: string;
      /** The last picture drawn, four bytes a pixel, from the bottom row up; null when there is none to be had. */
      readScreen(): { width: number; height: number; pixels: Uint8Array } | null;
      /** Does nothing when it is there. */
      makeFolder(folder: string): void;
      /** Whole paths. */
      listFiles(folder: string): string[];
      removeFile(path: string): void;
      saveJpeg(path: string, pixels: Uint8Array, width: number, height: number): Promise<boolean>;
    };
  }
}

/** Outside the shell there are no files to save a picture in. */
export const shellPictures = {
  writablePath: '',
  readScreen: () => null,
  makeFolder: () => {},
  listFiles: () => [],
  removeFile: () => {},
  saveJpeg: async () => false,
};
