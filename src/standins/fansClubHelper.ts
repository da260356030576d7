declare module '../hub.ts' {
  interface Hub {
    fansClubHelper: {
      /** Shows a streamer's fans what he has won; true when it has reached them. */
      anchorShare(win: object, endTime: number): Promise<boolean>;
    };
  }
}

export const fansClubHelper = { anchorShare: async () => false };
