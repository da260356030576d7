/*
 * Checks single rules of the two tables without a server. Steps are looked up by message id and
 * called with small objects that have just the members needed, or a `kkfData` is filled by hand
 * and then asked for its marks, notes and choices. The tests replace members of `hub` and don't
 * put them back, so these values carry over to the tests further down. Each setup must come before
 * the call that reads it.
 */
import { expect, test } from 'vitest';
import { D } from '../../core/config/D.ts';
import { settingHelper } from '../../core/records/SettingHelper.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { setSession } from '../../demo/setSession.ts';
import { hub } from '../../hub.ts';
import type { Tile } from '../../table/board/Board.ts';
import { tiles } from '../../table/board/notation.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import fkkkf from './fkkkf.ts';
import { kkfData } from './kkfData.ts';
import { kkf } from './messages.ts';
import table from './table.ts';

const { OPT_CHU_PAI, OPT_HU } = Opt_Enum_MJ;
const WIN = { operCode: OPT_HU, flgAuto: 0, paiNum: 0, paiArr: [] };

test('hints about a player’s moves are shown with the right moves, whether the server sends them long before or just after those moves', () => {
  setSession({ mySite: 0, bfID: 1 });

  const { steps } = table.makeClient() as unknown as mjClientBase;
  const data = new kkfData();
  // Once the player has been asked, the offer counts as open, so messages received later find a
  // move in progress.
  const offer = { isOpen: false, ask: () => void Object.assign(offer, { isOpen: true }) };
  const receive = (id: number, message: object) => steps[id]!.play!({ data, offer } as never, message);
  const sendOffer = (operCode: number) => receive(kkf.OPT_OPERLIST, { pSite: 0, optArr: [{ ...WIN, operCode }] });

  // The announced highest win must outlast the offer to discard, because it belongs to the next
  // win offered. The warnings arrive after that offer and apply to it at once; the offer of a win
  // then removes them.
  receive(kkf.MAXIMUM_WIN_OFFER, { s_site: 0, type: 1 });
  sendOffer(OPT_CHU_PAI);
  receive(kkf.COSTLY_DISCARDS, { pai_Arr: [{ paiVal: 23, code: 2 }] });
  expect(data.warnings).toHaveLength(1);
  sendOffer(OPT_HU);
  expect([data.warnings, data.buttonNoteOf(WIN)]).toEqual([[], '金 顶']);
  // Nothing has been announced for this second win, so the note from the first one must be gone.
  sendOffer(OPT_HU);
  expect(data.buttonNoteOf(WIN)).toBeUndefined();
});

test('a player who has tapped another tile without discarding it is still warned about a costly discard, but only once', () => {
  hub.uiManager = { getUiFrm: () => {} } as never;
  hub.storyGuideHelper = { isGuideIng: false } as never;
  // `choose` tells the server about a warning through the client of the open table, so that client
  // needs a `sendGameRequest` that does nothing.
  setSession({ gameClient: Object.assign(table.makeClient(), { sendGameRequest: () => {} }) });

  const [harmless, costly] = tiles('1万 3万') as [Tile, Tile];
  const discardOf = ({ value }: Tile) => ({ ...WIN, operCode: OPT_CHU_PAI, paiArr: [{ paiVal: value, paiflg: 0 }] });
  const options = [harmless, costly].map(discardOf);

  const data = Object.assign(new kkfData(), { warnings: [{ paiVal: costly.value, code: 2 }] });
  // The three taps share one `data`, so their order counts. The harmless tile is played at once.
  // The first tap on the costly tile empties `warnings` and returns null, and the second finds no
  // warning and returns its discard.
  const choices = [harmless, costly, costly].map((tile) => data.choose(tile, options));
  expect(choices).toEqual([options[0], null, options[1]]);
});

test('two messages that are about the banker’s stake in other games open no window in this game', () => {
  const opened: string[] = [];
  hub.uiManager = {
    getUiFrm: (name: string) => opened.push(name),
    HideFrm: () => {},
    get_loaded_ui: () => null,
  } as never;

  for (const { makeClient } of [table, fkkkf]) {
    const { steps } = makeClient() as unknown as mjClientBase;
    const data = new kkfData();
    for (const id of [kkf.DISCARD_WAITS, kkf.MORE_UNSHOWN_DRAWS]) {
      // A table may also have no step for such a message; that passes too, because no window opens
      // then.
      steps[id]?.play?.({ data } as never, { pSite: 1, paiArr: [], paiData: [] });
    }
  }

  expect(opened).toEqual([]);
});

test('the name of a winning hand appears only after the sign at the player who pays for all others', () => {
  hub.uiManager = { get_loaded_ui: () => null } as never;
  const { steps } = table.makeClient() as unknown as mjClientBase;
  // Returns a text instead of waiting, so the result of the step shows whether it waits, and for
  // how long.
  const gameDesk = { wait: (seconds: number) => `waits ${seconds} s` };
  const showNotice = (baopaiopt: number) =>
    steps[kkf.PAYER_NOTICE]!.play!({ gameDesk } as never, { type: 0, baosite: 1, baopaiopt });
  // With 1, the player pays for all others, and the step waits for the sign. With 3, nobody has to
  // pay, so there is nothing to wait for.
  expect([showNotice(1), showNotice(3)]).toEqual(['waits 1.2 s', undefined]);
});

test('skin tiles (bonus tiles) have the marks sent by the server, and the red dragon is always a skin tile', () => {
  hub.uiManager = { getUiFrmPromise: async () => null } as never;

  const { steps } = table.makeClient() as unknown as mjClientBase;
  const data = new kkfData();
  const [turned, wild, kong, wildSkin, plain, dragon] = tiles('3筒 4筒 白 1条 2条 中');
  // The flags are 1 for the 1条, which gets the mark of wild tiles, and 0 for the 2条, which gets
  // none.
  const piziArr = [wildSkin, plain].map((tile, at) => ({ pizival: tile!.value, flag: 1 - at }));
  const sent = { LaiziPi: turned!.value, LaiziPi2: wild!.value, GuDIngGang: kong!.value, piziArr };

  data.board.wild = [wild!.value];
  // The step isn't awaited, so the marks must be set before it first waits for anything. The red
  // dragon isn't among the values sent, but still has to be marked.
  void steps[kkf.Reconect_SELF]!.play!({ data } as never, { ...sent, fanshuArr: [] });

  const marks = [turned, wild, kong, wildSkin, plain, dragon].map((tile) => data.markOf(tile!));
  expect(marks).toEqual(['pi', 'lai', 'pi', 'lai', null, 'pi']);
});

test('a player who reconnects after a win that ended the hand isn’t offered another table', () => {
  const offered: unknown[] = [];
  D.roomRule = {};
  setSession({ mySite: 0, bfID: 0, goldSiteID: 2241, deskStateType: DeskState.playing });
  hub.uiManager = { getUiFrmPromise: async () => null, get_loaded_ui: () => null } as never;
  hub.storyGuideHelper = { isGuideIng: false } as never;

  const { steps } = fkkkf.makeClient() as unknown as mjClientBase;
  const data = fkkkf.makeData() as unknown as kkfData;
  const gameDesk = { scheduleOnce: (...later: unknown[]) => offered.push(later) };

  // The player's own seat, 0, is sent as the first winner. If the hand ends with the first win,
  // `restorePlaces` returns before it restores any winners, so nothing may be scheduled.
  void steps[kkf.Reconect_SELF]!.play!({ data, board: data.board, gameDesk } as never, {
    fanshuArr: [],
    playerMic: [1, 0, 0, 0],
  });
  expect([data.is_GoldFly, offered]).toEqual([false, []]);
});

test('one tap discards a tile; if a discard can leave the hand ready, it takes two, except for a tile drawn by a hand that was already ready', () => {
  setSession({ mySite: 0 });
  settingHelper.chupai_click = false;

  const data = new kkfData();
  const [ownSeat] = data.board.seats;

  Object.assign(ownSeat!, { hand: tiles('123万'), drawn: tiles('9筒') });

  // Gives the answer for the drawn 9筒 first, then for a tile that was already in the hand.
  const needsSecondTap = () =>
    [...ownSeat!.drawn, ...ownSeat!.hand].slice(0, 2).map((raised) => {
      data.hand.raised = raised;
      return data.playsAtSecondTouch;
    });

  expect(needsSecondTap()).toEqual([false, false]);
  data.isTing = true;
  expect(needsSecondTap()).toEqual([true, true]);
  // A filled `cantingData` means that the hand was ready before the draw. The 9筒 then needs one
  // tap, but the 1万 still needs two, because discarding it would change the hand.
  data.cantingData = '10,13';
  expect(needsSecondTap()).toEqual([false, true]);
});

test.each([
  ['marks a discard that leaves the hand ready', {}, 'ting'],
  ['shows no advice about discards while everybody draws for the last time', { hailaoing: true }, null],
  ['shows no advice about discards once the hand is over', { isOver: true }, null],
])('%s', (_, state, mark) => {
  setSession({ mySite: 0 });

  const data = Object.assign(new kkfData(), state);
  const [tile] = tiles('9筒');
  Object.assign(data.board.seats[0]!, { hand: tiles('1万'), drawn: [tile] });
  // The 9筒 has advice in all three cases, so only `state` decides whether `markOf` shows it.
  data.hand.ready = [tile!.value];

  expect(data.markOf(tile!, true)).toBe(mark);
});
