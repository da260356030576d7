declare module '../hub.ts' {
  interface Hub {
    /** The connection of the battle-room games. */
    SocketManager2: { inst: { logout(): void } };
  }
}

/** It was never opened. */
export const SocketManager2 = { inst: { logout: () => {} } };
