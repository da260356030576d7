import { test } from 'vitest';
import { battleConnection } from './BattleConnection.ts';
import { type BattleHandlers, battleServer } from './schema.ts';

// This file is never run. `npm run check` compiles it and reports every `@ts-expect-error` above a line that compiles.

test('sending a message with an unknown name, an unknown field or a wrong type doesn’t compile', () => {
  battleConnection.send(battleServer.C2s_Select_lack, { lack: 2 });
  // @ts-expect-error: misspelt message
  battleConnection.send(battleServer.C2s_Select_lac, { lack: 2 });
  // @ts-expect-error: misspelt field
  battleConnection.send(battleServer.C2s_Select_lack, { lac: 2 });
  // @ts-expect-error: wrong type
  battleConnection.send(battleServer.C2s_Select_lack, { lack: '2' });
});

test('a handler for an unknown message, or one that reads an unknown field, doesn’t compile', () => {
  ({ S2c_Call_other: ({ provider }) => provider }) satisfies BattleHandlers<[], [], number>;
  // @ts-expect-error: misspelt message
  ({ S2c_Call_others: () => 0 }) satisfies BattleHandlers<[], [], number>;
  // @ts-expect-error: the message doesn't have this field
  ({ S2c_Call_other: ({ pid }) => pid }) satisfies BattleHandlers<[], [], number>;
});
