declare module '../hub.ts' {
  interface Hub {
    GSdkHelper: {
      /** Sends a numbered command to the native shell; `code` "0" of its reply is success. */
      CallSDK(command: string, request?: object, callback?: (reply: ShellReply) => void): unknown;
      /** Null for an address without a path. */
      getUrlMeta(url: string): { scheme: string; domain: string; port: string; path: string } | null;
      /** The address under which the shell reaches the server. */
      getGreatWallUrl(scheme: string, domain: string, port: string, path: string): string;
    };
  }
}

export interface ShellReply {
  type?: string;
  code: string;
  info?: Record<string, unknown>;
  data?: Record<string, any>;
}

/** Without a shell every command succeeds and tells nothing. */
export const GSdkHelper = {
  CallSDK: (_command: string, _request?: object, callback?: (reply: ShellReply) => void) => callback?.({ code: '0' }),
  getUrlMeta: () => null,
  getGreatWallUrl: (scheme: string, domain: string, port: string, path: string) =>
    `${scheme}://${domain}${port && `:${port}`}/${path}`,
};
