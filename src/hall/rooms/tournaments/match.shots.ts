/*
 * Defines demo scenes that open the tournament windows in a known state, keyed by scene name. Most
 * enter the hall first, prepare data on `hub` or the session, and only then open the form, because
 * forms may start loading as soon as they open.
 */
import { serverTime } from '../../../core/tools/serverTime.ts';
import { enterHall, overHall } from '../../../demo/enterHall.ts';
import { setSession } from '../../../demo/setSession.ts';
import { openForm } from '../../../demo/shots.ts';
import { clock } from '../../../engine/clock.ts';
import { hub } from '../../../hub.ts';

/** Shows the tournaments of one category. */
const openCategory = (CurTagId: number, CurTagName: string) => async () => {
  await enterHall();
  Object.assign(hub.matchManager, { CurTagId, CurTagName });
  await openForm('MatchMainWindow');
};

const openDetail = (entry_id: number) => overHall('MatchRewardAndDetailWindow', { entry_id });

export const shots = {
  matches: openCategory(1, '新手赛'),
  timedMatches: openCategory(2, '定时赛'),
  specialMatches: openCategory(4, '特色赛'),
  MatchRewardAndDetailWindow: openDetail(1),
  matchForVip: openDetail(5),
  matchTimed: openDetail(6),
  matchPrizes: async () => {
    const form = await openDetail(9)();
    // `openPage` does nothing until the window has its record, so this gives the request a second
    // to finish.
    await new Promise<void>((done) => clock.after(1000, done));
    (form as any).openPage();
  },
  MatchRecordWindow: async () => {
    await enterHall();

    const names = ['十分钟一场', '血战新手赛', '春节大赛', '每日免费赛', '深夜小赛'];
    // Times go back in steps of 9000 seconds, or two and a half hours. The ranks mix the first
    // three places with lower ones.
    const record = names.map((match_name, at) => {
      return { match_name, create_time: 1_800_000_000 - 9000 * at, rank: [1, 12, 3, 2, 30][at]! };
    });

    // Has to be replaced before the form opens, because its `reload` requests the records at once.
    hub.matchService.getMatchRecord = async () => ({ ret: 1, record }) as never;
    await openForm('MatchRecordWindow');
  },
  ownStreamer: async () => {
    await enterHall();
    // Keeps the client from asking the hall, which would reply that the player has no code.
    hub.guidehelper.initExchange = true;
    setSession({ hasExchangeCode: true, currExchangeData: { exchange_code: '123456' } });
    await openForm('MatchAnchorCompetitionDialog');
  },
  MatchNoticeWindow: async () => {
    await enterHall();
    // `start_time` is in seconds, so the clock's milliseconds are divided first; the start lies 4
    // minutes and 50 seconds ahead.
    await openForm('MatchNoticeWindow', { name: '十分钟一场|测试', start_time: serverTime.now() / 1000 + 290 });
  },
  uimatchtelinfo: overHall('uimatchtelinfo', 7005),
};
