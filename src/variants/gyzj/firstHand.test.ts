/*
 * Plays one whole hand from entering the room to the settlement, then watches its replay, and
 * compares badges, marks and scores at each stage. The steps depend on each other: the declared
 * ready hand offers the 1 of bamboo, its discard gets claimed, and the later badges and chicken
 * points follow from that. The connection is cut twice, at the raise and before the settlement, so
 * the restored state is checked too. Values noted while the hand is played are compared with the
 * end of the replay.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { replayFile } from '../../../localhall/mahjong/replayFiles.ts';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableData } from '../../core/state/openTable.ts';
import { hub } from '../../hub.ts';
import { handOf } from '../../table/board/Board.ts';
import { tileValues } from '../../table/board/notation.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { mjDataBase } from '../../table/client/mjDataBase.ts';
import { allWords } from '../../table/protocol/resultWords.ts';
import { readReplay } from '../../table/replay/replayFile.ts';
import { lastScores } from '../../table/replay/replayMessages.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { messages } from './messages.ts';

const client = new WholeClient();
/**
 * Taken once, before `start` has run. The test keeps using these same objects, so `WholeClient`
 * must not replace them later; otherwise the final check would read an outdated list of problems.
 */
const { time, hall, line, problems } = client;
beforeAll(() => client.start());
afterAll(() => client.stop());

test('a declared ready hand that wins with seven pairs gets the right badges, chickens (bonus tiles) and score', async () => {
  void hub.deskManager.checkAndEnterGameByRoomId(1263);

  // These are functions so that every use looks up the current objects. A stored reference could
  // still point to the table from before a reconnect or before the replay.
  const table = () => globalData.gameClient as mjClientBase;
  const data = () => tableData(mjDataBase);
  const ownSeat = () => data().board.seats[globalData.mySite]!;
  const badgeTexts = () =>
    data()
      .seatMarks(globalData.mySite)
      .badges!.map((badge) => badge.words);
  // The cast is only for the type checker. At run time, the name finds this variant's own panel,
  // which is registered in `forms.ts`.
  const panel = () => hub.uiManager.get_loaded_ui('uigamegyzjoper' as 'UiGameOper')!;

  await client.until('the raise', () => hub.uiManager.getUIVisible('uigyzjjiapiao'), 120);
  // After a reconnect, the table is restored and asks for the raise again.
  line.cut();
  await time.pass(8000);

  const raise = hub.uiManager.get_loaded_ui('uigyzjjiapiao')!;
  UIEventListener.Get(raise.btns.children[1]!).onClick!(null!);
  // Right after the cut, the table or the panel may not exist yet, hence the optional chaining.
  // The button is also awaited because the next line clicks it without a check.
  await client.until('the player’s turn', () => table()?.offer?.isOpen && panel()?.root.child('bao'), 120);
  UIEventListener.Get(panel().root.child('bao')!).onClick!(null!);

  const [bambooOne] = tileValues('1条');
  expect(data().hand.allowed).toContain(bambooOne);

  const tile = handOf(ownSeat()).find(({ value }) => value === bambooOne)!;
  await (table().gameDesk as any).input.playTile(tile);
  // Some servers announce the chicken (bonus tile) before they report the discard, which must stay on the table.
  const announcement = { pSite: globalData.mySite, paiVal: bambooOne, jipaiFlg: 0, isWugu: 0 };
  // With `jipaiFlg` 0, the message is neither `CHARGED` nor `CLAIMED`, so `countChicken` would
  // leave the counts as they are.
  eventMananger.sendEvent(EventName.on_deal_gamemsg, messages.FIRST_CHICKEN, announcement);
  expect(ownSeat().discards).toEqual([tile]);

  await client.until('the claim', () => badgeTexts().includes('责任鸡'), 60);
  // The list is compared as a whole, so a badge left over from before the claim would fail here.
  // `countChicken` turns one charged chicken into one claimed chicken, not into one of both.
  expect(badgeTexts()).toEqual(['卖一', '报听', '责任鸡']);
  // A chicken (bonus tile) that is neither the first of its kind nor claimed isn't announced.
  await time.pass(3000);
  // The hen that ran for the claim needs 1.6 seconds and must be gone by now, or its window would
  // still be visible in the check below.
  table().steps[messages.FIRST_CHICKEN]!.play!(table(), { pSite: 0, jipaiFlg: 0, isWugu: 0 });
  await time.pass(100);
  expect(hub.uiManager.getUIVisible('uigamejieff')).toBe(false);

  await client.until('the chickens', () => hub.uiManager.getUIVisible('uigamefanji'), 600);

  const [seven] = tileValues('7筒');
  // Searches the hand again on each call, since the tiles may be different objects once the table
  // has been restored.
  const marksOfSevens = () => {
    const sevens = handOf(ownSeat()).filter(({ value }) => value === seven);
    return sevens.map((tile) => data().markOf(tile));
  };
  const isCountVisible = () => hub.uiManager.getUIVisible('uigamefanji');

  expect(marksOfSevens()).toEqual(['ji', 'ji']);
  const tilesLeft = data().board.wall;
  // A player who reconnects just before the settlement sees the marks there again, and the count doesn't cover it.
  await client.until('the payment', () => !isCountVisible(), 60);
  line.cut();
  await client.until('the settlement', () => hub.uiManager.getUIVisible('uiGamediss'), 120);
  await client.until('the marks', () => marksOfSevens().join() === 'ji,ji', 15);
  await time.pass(1000);
  expect([marksOfSevens(), isCountVisible()]).toEqual([['ji', 'ji'], false]);
  expect(data().currSuanfen302!.scoreArr[globalData.mySite]!.strContent).toBe('七小对:10分');

  // The listed parts add up to the player's score.
  const resultText = allWords(data().resultWords(globalData.mySite)).join(' ');
  // Only numbers with a sign are added up. For example, `胡分+10 鸡分-3 估卖分+2` gives 10 - 3 + 2 = 9.
  const sum = resultText.match(/[+-]\d+/g)!.reduce((all, part) => all + Number(part), 0);

  expect(resultText).toMatch(/^七小对 胡分\+\d+ 鸡分[+-]\d+ 估卖分\+\d+$/);
  expect(sum).toBe((data().currSuanfen302 as unknown as { fen: number[] }).fen[globalData.mySite]);
  await time.pass(1000);

  // The replay shows the same badges and scores, although the chickens (bonus tiles) are only counted at the very end.
  const badgesBefore = badgeTexts();
  const replay = readReplay(replayFile(hall, `replay_data_${globalData.deskID}_1.dat`)!);
  // The recording holds 50 times the points of the settlement, so a sum of 9 must appear there as
  // 450.
  expect(lastScores(replay)!.scores![globalData.mySite]).toBe(50 * sum);
  const records = hub.goldRecordService.getFightHistory({ target_user_id: globalData.myUid });
  hub.uiManager.get_loaded_ui('uiGamediss')!.back_hall();
  await client.until('the hall', () => hub.scenceManager.isInHall());
  // The history was requested while the table was still open, but is awaited only here, in the
  // hall. Its first entry is taken to be the hand just played.
  hub.deskManager.toGlodGameReplay((await records)!.game_record_list[0]!);
  await client.until('the end of the replay', () => hub.uiManager.get_loaded_ui('uibfPause')?.btn_restart.active, 600);
  expect([badgeTexts(), data().board.wall]).toEqual([badgesBefore, tilesLeft]);
  expect(problems).toEqual([]);
});
