import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { type Board, emptyBoard, type Tile } from '../../table/board/Board.ts';
import { tiles } from '../../table/board/notation.ts';
import { showBoard } from '../../table/exampleTable.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { kwxData } from './kwxData.ts';

const up = (text: string): Tile[] => tiles(text).map((tile) => ({ ...tile, lies: 'up' }));
const down = (count: number): Tile[] => Array.from({ length: count }, () => ({ value: 0, flag: 0, lies: 'down' }));
const kong = (text: string) => ({ code: 203, tiles: tiles(text) });

/** Two hands are shown, one of them with a covered triplet. */
function shown(): Board {
  const board = emptyBoard(3);
  const [own, right, left] = board.seats as [Board['seats'][0], Board['seats'][0], Board['seats'][0]];
  Object.assign(own, {
    hand: tiles('333467条 77条'),
    drawn: tiles('2筒'),
    discards: tiles('8筒 9条 1筒'),
    melds: [kong('888888条')],
    rows: { flowers: tiles('中发') },
  });
  Object.assign(right, { hand: [...up('68条 123筒 33567筒'), ...down(3)], declared: 0, discards: tiles('2条 白 5筒') });
  Object.assign(left, { hand: up('2345678条'), declared: 0, melds: [kong('999999筒'), kong('1111筒')] });
  left.discards = tiles('4筒 9条 发');
  board.wall = 48;
  return board;
}

async function table(prepare: (data: kwxData) => void = () => {}): Promise<void> {
  const waits = (text: string) => tiles(text).map(({ value }, at) => ({ value, note: `${4 << (at % 3)}倍` }));
  const deskPlayers = [0, 1, 2].map((site) => ({ uid: 600_000 + site, site, score: 12_000, nick: '清风明月' }));
  Object.assign(globalData, { deskPlayers });
  const more = { waits: [undefined, waits('7条'), waits('147条 258筒')], raises: [1, 0, 2], numbers: [4, 2, 5] };
  await showBoard(shown(), (data) => prepare(Object.assign(data, more)), new kwxData());
  const seats = await hub.uiManager.getUiFrmPromise('UiGameUser');
  seats!.show();
  seats!.showMarks();
  hub.uiManager.getUiFrm('uigamecjwfkwxhupai', (form) => form.show());
}

const option = (operCode: number, text: string) => ({
  operCode,
  flgAuto: 0,
  paiNum: 0,
  paiArr: tiles(text).map(({ value: paiVal }) => ({ paiVal, paiflg: 0 })),
});

export const shots = {
  /** Shown hands with what they wait for, and all that the player can do. */
  kawuxing: async () => {
    await table();
    const form = await hub.uiManager.getUiFrmPromise('uigamecjwfkwxoper' as 'UiGameOper');
    const { LIANG_DAO, BU_PAI, QUAN_BU_PAI, OPT_AGANG } = Opt_Enum_MJ;
    const options = [
      [LIANG_DAO, '2筒'],
      [BU_PAI, '中'],
      [BU_PAI, '发'],
      [QUAN_BU_PAI, '中发'],
      [OPT_AGANG, '3333条'],
    ] as const;
    form!.ask_oper_select(
      options.map(([code, text]) => option(code, text)),
      () => {},
    );
    hub.uiManager.getUiFrm('uigameshiykwxbupai' as 'uigamecjwfkwxhupai', (tick) => tick.show());
  },
  kawuxingRaise: async () => {
    await table();
    hub.uiManager.getUiFrm('uigameshiykwxjiapiao', (form) => form.show(() => {}));
  },
  kawuxingHorses: async () => {
    await table((data) => Object.assign(data, { currHuSite: 0 }));
    const form = await hub.uiManager.getUiFrmPromise('uigameshiykwxmaima');
    form!.show();
    void form!.reveal(tiles('9条 2筒 中').map(({ value }) => ({ value, isHit: value !== 33 })));
  },
  kawuxingNames: async () => {
    await table();
    const form = await hub.uiManager.getUiFrmPromise('uigamecjwfkwxbighu');
    form!.show();
    void form!.showHuType({ extradata: '清一色 卡五星 杠上开,,' });
  },
  kawuxingBox: async () => {
    await table();
    const form = await hub.uiManager.getUiFrmPromise('uigameshiykwxbaofen');
    form!.show();
    void form!.open(6400, 6);
  },
};
