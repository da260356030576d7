import { test } from 'vitest';
import { battleConnection } from './BattleConnection.ts';
import { type BattleHandlers, battleServer } from './schema.ts';

// This file is never run. `npm run check` compiles it and reports every `@ts-expect-error` above a line that compiles.

test('senders know the fields of a message', () => {
  battleConnection.send(battleServer.C2s_Select_lack, { lack: 2 });
  // @ts-expect-error: misspelt message
  battleConnection.send(battleServer.C2s_Select_lac, { lack: 2 });
  // @ts-expect-error: misspelt field
  battleConnection.send(battleServer.C2s_Select_lack, { lac: 2 });
  // @ts-expect-error: wrong type
  battleConnection.send(battleServer.C2s_Select_lack, { lack: '2' });
});

test('handlers know the fields of a message', () => {
  ({ S2c_Call_other: ({ provider }) => provider }) satisfies BattleHandlers<[], [], number>;
  // @ts-expect-error: misspelt message
  ({ S2c_Call_others: () => 0 }) satisfies BattleHandlers<[], [], number>;
  // @ts-expect-error: the message doesn't have this field
  ({ S2c_Call_other: ({ pid }) => pid }) satisfies BattleHandlers<[], [], number>;
});
