import { afterAll, beforeAll, expect, test } from 'vitest';
import { WholeClient } from '../../../../testing/wholeClient.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { hub } from '../../../hub.ts';
import { showForm } from '../../../ui/forms/showForm.ts';

const client = new WholeClient();
beforeAll(() => client.start());
afterAll(() => client.stop());

test('at the top one reads the place and how far it is to the next star', async () => {
  const standing = { season_id: 3, dan_id: 36, score: 13_620, sort: 12 };
  hub.danManager.getMyDanDetail = async () => [{ game_id: 4041, cur_season: standing, history_season: standing }];
  const { node } = (await showForm('uiDan'))!;
  await client.time.pass(1000);
  const seen = node.componentsBelow(Label).filter((label) => label.node.activeInTree);
  expect(seen.map(({ text }) => text)).toEqual(expect.arrayContaining(['第12名', '120/13500']));
});
