declare module '../hub.ts' {
  interface Hub {
    GC10ttlService: {
      /** Reports a finished share. */
      req_share_result(shareType: number): void;
    };
  }
}

export const GC10ttlService = { req_share_result: () => {} };
