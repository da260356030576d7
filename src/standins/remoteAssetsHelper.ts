declare module '../hub.ts' {
  interface Hub {
    remoteAssetsHelper: {
      /** The text of a remote file, null when it can't be had. */
      load_res(address: string, ext: '.txt'): Promise<string | null>;
    };
  }
}

/** Nothing is to be had from the resource server. */
export const remoteAssetsHelper = { load_res: async () => null };
