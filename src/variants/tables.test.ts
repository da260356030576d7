import { expect, test } from 'vitest';
import { hub } from '../hub.ts';
import { Opt_Enum_MJ } from '../table/protocol/codes.ts';
import { entriesOf } from '../table/table.ts';

import.meta.glob('./*/forms.ts', { eager: true });

test('every table has a message for each of its steps', async () => {
  const entries = Object.values(entriesOf).flat();
  expect(entries.length).toBeGreaterThan(5);
  for (const { load } of entries) expect((await load()).default.messages).toBeDefined();
});

test.each([4041, 4064, 4113, 4123, 4146, 4150])(
  'game %i: also the last payment of a hand has its turn, since the server may wait until it was seen',
  async (game) => {
    Object.assign(hub, { storyGuideHelper: {}, uiManager: { get_loaded_ui: () => undefined } });
    const { load } = Object.values(entriesOf)
      .flat()
      .find(({ games }) => games.includes(game))!;
    const client = (await load()).default.makeClient() as any;
    const isDone = client.arrivals[Opt_Enum_MJ.Gold_Score](client, { is_over: 1, players: [] });
    expect(isDone).toBe(false);
  },
);
