/*
 * Runs the dan windows in a whole client against a local hall, and checks the texts and list
 * entries that a player would see. The first tests change a dan in the local hall and push a
 * message. The later ones replace methods of hub.danManager to control the answers. These
 * replacements are not undone, so a test that needs the local hall's own answers must come before
 * them.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { setDan } from '../../../../localhall/handlers/danTiers.ts';
import { WholeClient } from '../../../../testing/wholeClient.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { hub } from '../../../hub.ts';
import { openForm } from '../../../ui/forms/showForm.ts';

const client = new WholeClient();
beforeAll(() => client.start());
afterAll(() => client.stop());

/** Returns all texts that are visible in the window. */
async function textsIn(name: 'uiDan' | 'uiDanSeasonRecord'): Promise<string[]> {
  const { node } = (await openForm(name))!;
  // The window loads its data after it opens, so the labels are read only once the client's time
  // has moved on.
  await client.time.pass(1000);
  const visibleLabels = node.componentsBelow(Label).filter((label) => label.node.activeInTree);
  return visibleLabels.map(({ text }) => text);
}

test.each([
  ['a promotion', Hall.danRaised, 12, '雀师 x2'],
  ['a new season', Hall.danSeasonEnded, 3, '雀徒 x3'],
])('%s changes the dan in the open window and in the hall', async (_, message, dan, tag) => {
  // The window must already be open, because a push reaches it only while its node is active.
  await textsIn('uiDan');
  const { curGameId, card } = hub.uiManager.get_loaded_ui('uiDan')!;
  const { danInfo } = hub.uiManager.get_loaded_ui('UiHallMain')!;

  // The hall's data must change before the push, since the window reacts to the message by asking
  // for the dans again. The change is made for curGameId, the game that stays selected.
  setDan(client.hall.players.find(globalData.myUid)!, curGameId, dan, 100);
  client.hall.push(globalData.myUid, message, { cur_dan_id: dan } as never);
  await client.time.pass(1000);

  const texts = [card, danInfo].map((node) => node.componentsBelow(Label)[0]!.text);
  expect(texts).toEqual([tag.split(' ')[0], tag]);
});

test('a player among the best sees both their place in the ranking and the progress to the next star', async () => {
  // The score is 120 above 13,500, and the progress is expected to read 120/13500.
  const standing = { season_id: 3, dan_id: 36, score: 13_620, sort: 12 };
  hub.danManager.getMyDanDetail = async () => [{ game_id: 4041, cur_season: standing, history_season: standing }];
  expect(await textsIn('uiDan')).toEqual(expect.arrayContaining(['第12名', '120/13500']));
});

test('a season without a win shows 0 wins, although the server leaves that field out', async () => {
  hub.danManager.getMySeasonDetail = async () => [{ season_id: 1, records: [{ game_id: 4041, dan_id: 2, all: 5 }] }];
  expect(await textsIn('uiDanSeasonRecord')).toContain('对局 5   胜 0');
});

test.each([
  ['the record of a past season stays visible if loading it again fails', null, true],
  ['the record of a past season disappears if the server reports that there is none', [], false],
])('%s', async (_, seasons, stays) => {
  // The first opening succeeds and shows SS1, so that the second one has an earlier result to keep
  // or to remove.
  hub.danManager.getMySeasonDetail = async () => [{ season_id: 1 }];
  await textsIn('uiDanSeasonRecord');
  hub.danManager.getMySeasonDetail = async () => seasons;
  const texts = await textsIn('uiDanSeasonRecord');
  expect([texts.includes('SS1'), texts.includes('暂无已结束的赛季')]).toEqual([stays, !stays]);
});

test('the ranking keeps its scroll position and its entries if loading it again fails', async () => {
  const standing = { season_id: 3, dan_id: 36, score: 13_620, sort: 12 };
  const player = { dan_id: 36, score: 13_620, nickname: '甲', head: '' };

  hub.danManager.getMyDanDetail = async () => [{ game_id: 4041, cur_season: standing, history_season: standing }];
  hub.danManager.getDanRankByGameId = async () => Array(50).fill(player);
  await textsIn('uiDan');

  const form = hub.uiManager.get_loaded_ui('uiDan')!;
  const { listView } = form;

  listView.scrollView!.scrollTo({ x: 0, y: 400 });
  // This renewal succeeds for the same game and must not move the list. The next one fails.
  form.renew();
  await client.time.pass(500);
  hub.danManager.getDanRankByGameId = async () => null;
  form.renew();
  await client.time.pass(500);
  expect([listView.scrollView!.offset.y, listView.count]).toEqual([400, 50]);
});

test('the ranking of a game disappears as soon as the player chooses another game', async () => {
  const standing = { season_id: 3, dan_id: 36, score: 13_620, sort: 12 };
  // Both games have the same standing, so either may be selected first. The test therefore
  // switches to whichever is not.
  const grades = [4041, 1066].map((game_id) => ({ game_id, cur_season: standing, history_season: standing }));
  hub.danManager.getMyDanDetail = async () => grades;
  hub.danManager.getDanRankByGameId = async () => [{ dan_id: 36, score: 13_620, nickname: '甲', head: '' }];
  await textsIn('uiDan');

  const { games, curGameId, listView } = hub.uiManager.get_loaded_ui('uiDan')!;
  expect(listView.count).toBe(1);
  // This request never ends, so the list can only be empty because the old entries went before an
  // answer came.
  hub.danManager.getDanRankByGameId = () => new Promise(() => {});
  games.choose(curGameId === 4041 ? 1066 : 4041);
  expect(listView.count).toBe(0);
});
