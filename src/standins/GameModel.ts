import { notOpenYet } from '../core/tools/notOpenYet.ts';

declare module '../hub.ts' {
  interface Hub {
    GameModel: { battleData: { sendEventCondition(name: string, request: string): void } };
  }
}

/** There are no battle rooms yet. */
export const GameModel = { battleData: { sendEventCondition: notOpenYet } };
