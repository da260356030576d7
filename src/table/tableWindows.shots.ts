/*
 * Sets up named example views of the windows around the table. Every entry goes through
 * `showSeated`, which shows the example board, fills the session with four players and a room, and
 * opens the main window and the one with the players. Most entries then open or look up another
 * form and call its methods with made-up data, as the game would with data from the server. The
 * `prepare` callbacks change the hand's data, while session values and forms are changed after
 * `showSeated` has finished.
 */
import { D } from '../core/config/D.ts';
import type { HandScores } from '../core/wire/hall/coinRooms.ts';
import { setSession } from '../demo/setSession.ts';
import { openForm } from '../demo/shots.ts';
import { hub } from '../hub.ts';
import { UIEventListener } from '../ui/click/UIEventListener.ts';
import type { Tile } from './board/Board.ts';
import { tiles } from './board/notation.ts';
import type { mjDataBase } from './client/mjDataBase.ts';
import type { Option } from './client/offer.ts';
import { createExampleBoard, showBoard } from './exampleTable.ts';
import { selectTile } from './families/operPanel.ts';
import { Opt_Enum_MJ } from './protocol/codes.ts';

const NAMES = ['小麻雀', '清一色的陈师傅', '阿福', '杠上开花'];

/** Shows a table with four players. `prepare` first changes the data of the hand. */
async function showSeated(prepare: (data: mjDataBase) => void = () => {}): Promise<void> {
  await showBoard(createExampleBoard(), prepare);
  // Selects the room whose rule is defined under key 1 just below.
  setSession({ goldSiteID: 1 });
  D.roomRule = {
    1: { rulename: '大众麻将', roomname: '新手场', golddeposit: 50, ruletype: 0, noless: [906, 0, 200, 60] },
  } as any;

  // Seats 0 to 3 get the uids 500001 to 500004. `seatSums` relies on these numbers for its own
  // player and for the scores.
  setSession({ deskPlayers: NAMES.map((nick, site) => ({ uid: 500001 + site, site, score: 90_000, nick, head: '' })) });
  await openForm('UiGameMain');
  await openForm('UiGameUser');
}

/**
 * Makes an option from tiles in short notation: '234条' becomes three entries in `paiArr`, each
 * with only the tile's value and a flag of 0.
 */
const option = (operCode: number, text: string): Option => ({
  operCode,
  flgAuto: 0,
  paiNum: 0,
  paiArr: tiles(text).map(({ value: paiVal }) => ({ paiVal, paiflg: 0 })),
});

/**
 * Contains two chows, so that there is more than one way to choose from when `offerWays` presses
 * the chow button.
 */
const OFFER = [
  option(Opt_Enum_MJ.OPT_CHI, '234条'),
  option(Opt_Enum_MJ.OPT_CHI, '345条'),
  option(Opt_Enum_MJ.OPT_PENG, '444条'),
  option(Opt_Enum_MJ.OPT_MGANG, '4444条'),
  option(Opt_Enum_MJ.OPT_HU, '4条'),
  option(Opt_Enum_MJ.OPT_GUO, ''),
];
const MANY_KONGS = [1, 2, 3, 4, 5, 6].map((digit) =>
  option(Opt_Enum_MJ.OPT_AGANG, `${digit}${digit}${digit}${digit}条`),
);

/**
 * Opens the panel with the given moves. `press` names a child of the panel's root that is clicked
 * afterwards, to show the choice behind that button.
 */
async function showOffer(options: readonly Option[], press?: string): Promise<void> {
  await showSeated(({ hand }) => {
    // Keeps the hand's data in line with the offer: true for `OFFER`, which contains a win, and
    // false for `MANY_KONGS`.
    hand.canWin = options.some(({ operCode }) => operCode === Opt_Enum_MJ.OPT_HU);
  });
  const form = await hub.uiManager.getUiFrmPromise('UiGameOper');
  // Passes a copy, because the list is readonly here. The empty callback means that choosing a
  // move has no effect.
  form!.ask_oper_select([...options], () => {});
  if (press) UIEventListener.Get(form!.root.child(press)!).click();
}

/** Fills all lines of the players' discards and begins a second layer. */
function fillDiscards(data: mjDataBase): void {
  // These are 17 tiles, so a seat with at least three discards of its own reaches the limit of 20.
  const extraTiles = tiles('1234567899条 东南西北中发白');
  // Copies each extra tile, so that the seats don't share tile objects.
  for (const seat of data.board.seats)
    seat.discards = [...seat.discards, ...extraTiles.map((tile) => ({ ...tile }))].slice(0, 20);
  data.board.wild = [5, 23];
  // Has to come after the loop, because it takes the last tile of the lengthened discards.
  data.board.latest = { seat: 2, tiles: [data.board.seats[2]!.discards.at(-1) as Tile] };
}

/** Adds everything that can be shown next to a player, at each seat. */
function addMarks(data: mjDataBase): void {
  fillDiscards(data);
  data.currZhuangSite = 1;
  // Replaces the method for all seats. The last badge differs by seat: ×1, ×2, ×4 and ×8 for seats
  // 0 to 3.
  data.seatMarks = (seat) => ({
    sign: 'piao',
    badges: [{ words: '报听', color: 'gold' }, { words: '漂3', color: 'jade' }, { words: `×${2 ** seat}` }],
  });
}

export const shots = {
  seatMarks: () => showSeated(addMarks),
  /** Shows everything that can appear next to the players while coins change hands. */
  seatSums: async () => {
    await showSeated(addMarks);
    // Makes the player at seat 0 the one who is looking at the table.
    setSession({ myUid: 500001 });

    const form = await hub.uiManager.getUiFrmPromise('uigamegoldscore');
    form!.show();

    const sums = [123_456, -12_345_678, -888, -12_345_678];
    // Lists the players in the order of their seats; only the first has `is_double` set.
    const players = sums.map((real_score, at) => ({ user_id: 500001 + at, real_score, is_double: at ? 0 : 1 }));

    // Prevents the amounts from disappearing before the screenshot is taken.
    form!.hide = () => {};
    void form!.showScore({ extradata: '', players } as unknown as HandScores);
  },
  /** Shows speech bubbles at all players, and the wild tiles in their corner. */
  speech: async () => {
    await showSeated();
    hub.uiManager.get_loaded_ui('UiGameMain')!.recshow_laizi([5, 23]);
    const seats = hub.uiManager.get_loaded_ui('UiGameUser')!;
    for (const view of [0, 1, 2, 3]) seats.talk(view, '快点吧，我等到花儿都谢了');
  },
  /** All players have doubled, as shown at the beginning of a hand. */
  doubled: async () => {
    await showSeated();
    hub.uiManager.get_loaded_ui('UiGameUser')!.updateDoubleState([true, true, true, true], true);
  },
  offer: () => showOffer(OFFER),
  offerWays: () => showOffer(OFFER, 'chi'),
  offerMany: () => showOffer([...MANY_KONGS, option(Opt_Enum_MJ.OPT_GUO, '')], 'gang'),
  offerTip: async () => {
    await showOffer(OFFER);
    hub.uiManager
      .get_loaded_ui('UiGameOper')!
      .showSelection(selectTile('请选择出牌完成报听')([option(Opt_Enum_MJ.OPT_BAOTING, '3条')]));
  },
  /** What a player could do in a recorded hand, and what they have chosen. */
  replayOffer: async () => {
    await showSeated();
    const panel = (await openForm('uibfPause'))!;
    // The chosen 203 stays at the same index as in the offer above, and the other entries are 0.
    panel.DoRefreshPanel(1, [202, 203, 250, 0]);
    void panel.ShowHandPos([0, 203, 0, 0]);
  },
  replayEnd: async () => {
    await showSeated();
    const panel = (await openForm('uibfPause'))!;
    panel.SetState(true, true);
  },
  drawnThree: () =>
    showSeated((data) => {
      data.board.seats[0]!.drawn = tiles('4筒 春 梅');
    }),
  writtenWin: async () => {
    await showSeated();
    const form = await hub.uiManager.getUiFrmPromise('uigamegoldscore');
    form!.show();
    void form!.showHuType({ extradata: '断幺九双豪华七对,' });
  },
  reveal: async () => {
    await showSeated();
    const form = (await openForm('uigamehzmjmaima'))!;
    const values = tiles('159条 258万 中 9筒');
    // Marks every third tile as a hit. Of the eight tiles, these are the ones at 0, 3 and 6: 1条,
    // 2万 and 中.
    void form.reveal(values.map(({ value }, at) => ({ value, isHit: at % 3 === 0 })));
  },
  wildPanel: async () => {
    await showSeated();
    const form = (await openForm('uigameLaizi_fkkdd'))!;
    form.showLeftPai({ paiVal: 23, piziVal: [22] });
  },
};
