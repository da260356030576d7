import { type BattleLine, battleLine } from './net/BattleLine.ts';

declare module '../hub.ts' {
  interface Hub {
    /** The battle rooms' line. */
    SocketManager2: { inst: BattleLine };
  }
}

/** The single instances of the battle rooms. */
export const createBattle = () => ({ SocketManager2: { inst: battleLine } });
