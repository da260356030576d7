declare module '../hub.ts' {
  interface Hub {
    Gh5Sdk: {
      /** Asks the page around this one who the player is. */
      login(
        appId: number,
        mchId: number,
        reply: {
          success(player: { openId: string; token: string; unionId: string }): void;
          fail(error: unknown): void;
        },
      ): void;
      exitGame(): void;
      /** `props` is the JSON of the balances. */
      reportUserInfo(userId: number, name: string, props: string, appId: number, mchId: number): void;
    };
  }
}

/** No page around this one answers. */
export const Gh5Sdk = {
  login: (_appId: number, _mchId: number, reply: { fail(error: unknown): void }) => reply.fail('no host'),
  exitGame: () => {},
  reportUserInfo: () => {},
};
