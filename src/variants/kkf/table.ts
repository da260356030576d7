import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { COPIED, type SeatTiles, type Tile } from '../../table/board/Board.ts';
import { laidAside } from '../../table/board/changes.ts';
import { inOrder } from '../../table/board/order.ts';
import { COMMON } from '../../table/chat/phrases.ts';
import { mahjongSteps } from '../../table/client/mahjongSteps.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { mjDataBase, perHand, type SeatMarks } from '../../table/client/mjDataBase.ts';
import type { Option } from '../../table/client/offer.ts';
import { type Step, type Steps, withMore } from '../../table/client/steps.ts';
import { beginAndTell, claim, draw } from '../../table/client/turns.ts';
import type { GameDesk } from '../../table/desk/GameDesk.ts';
import { wildFlip } from '../../table/families/wildFlip.ts';
import { type MahjongOptions, mahjong } from '../../table/mahjong.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { openWinners, showWins } from '../../table/shows/showWins.ts';
import type { MarkName } from '../../table/tiles/looks.ts';
import { ROW_PLACES } from '../../table/tiles/places.ts';
import { laysAside } from './layingAside.ts';
import { type fkkkf, kkf as messages, requests } from './messages.ts';
import { type Notice, PUSHES, showNotice, showWarning } from './notices.ts';
import { PHRASES } from './phrases.ts';
import { marksOf } from './resultMarks.ts';

type Message<Id> = MessageOf<typeof messages, Id>;

/** What the red dragon and the white one are. */
const [ZHONG, BAI] = [5, 7];
/** Operations that lay a skin or a wild tile aside. */
const [SKIN, WILD] = [252, 253];
const isAside = ({ operCode }: Option) => operCode === SKIN || operCode === WILD;

/** Kinds of wild tiles: like the one before, a wind, after equal dice, a 2, 5 or 8. */
const KINDS = [undefined, 'lianlai', 'fenglai', 'baolai', 'jianglai'];

interface Hints {
  warnings?: Message<311>['pai_Arr'];
  haveJinding?: boolean;
}

export class kkfData extends perHand(
  {
    /** Lie beside the wild tile, and can be laid aside like it. */
    skins: [] as number[],
    /** Fans by seat, and who has come near the highest worth. */
    userFanNum: [] as number[],
    pushing: [] as Seat[],
    /** What was told before the open question, for it alone: dear discards, and that the win has the highest worth. */
    warnings: [] as Message<311>['pai_Arr'],
    haveJinding: false,
    /** The same of the next question. */
    hints: {} as Hints,
    /** Everybody draws for the last time. */
    hailaoing: false,
    /** Who had it in the hand before. */
    jinSite: -1 as Seat,
    leavelPais: [] as Message<317>['pai_Arr'],
  },
  mjDataBase,
) {
  override chatDc: mjDataBase['chatDc'] = [COMMON, PHRASES];
  override hava_dachulztip = false;
  override gameConfig = { JianziHu: '见字胡', Tingcount: 30 };
  // biome-ignore format: a list
  override bigHuType = new Set(['清一色', '碰碰胡', '杠上开花', '抢杠', '将一色', '海底捞', '全求人', '风一色', '金顶']);
  override readonly havePaiShan = true;
  /** Up to ten tiles are laid aside. */
  override readonly rowPlaces = { ...ROW_PLACES, flowers: ROW_PLACES.won };
  /** Two players whose fans come to this together are seen as a danger. */
  protected readonly minimum: number = 6;

  override sorted({ hand, missing }: SeatTiles): Tile[] {
    return inOrder(hand, [...this.skins, ...this.board.wild], missing);
  }

  override markOf(tile: Tile, isOwn = false): MarkName | null {
    return this.skins.includes(tile.value) ? 'pi' : super.markOf(tile, isOwn);
  }

  /** The first touch tells what the discard waits for. */
  override get playsAtSecondTouch(): boolean {
    return this.isTing || super.playsAtSecondTouch;
  }

  override seatMarks(seat: Seat): SeatMarks {
    const fans = this.userFanNum[seat];
    return {
      sign: seat === this.jinSite ? 'jin' : undefined,
      badges: fans ? [{ words: `${fans}番`, color: this.isDangerous(seat) ? 'red' : 'gold' }] : [],
    };
  }

  protected isDangerous(seat: Seat): boolean {
    const { userFanNum, currZhuangSite, minimum } = this;
    const withBanker = (other: Seat) => Number(seat === currZhuangSite || other === currZhuangSite);
    const reaches = (fans: number, other: Seat) =>
      other === seat || fans + userFanNum[seat]! + withBanker(other) >= minimum;
    return this.pushing.includes(seat) || userFanNum.every(reaches);
  }

  override resultMarks(seat: Seat): readonly string[] {
    return marksOf(this.currSuanfen302 as Message<302> | null, seat);
  }

  override noteOf({ operCode }: Option): string | undefined {
    return this.haveJinding && operCode === Opt_Enum_MJ.OPT_HU ? '金 顶' : undefined;
  }

  /** Skins and wild tiles are laid aside, as long as the player wants that. A tile that may be dear is only played at the second touch. */
  override choose(tile: Tile, options: readonly Option[]): Option | null | Promise<Option | null> {
    const code = this.warnings.find(({ paiVal }) => paiVal === tile.value)?.code ?? 0;
    this.warnings = [];
    if (code) {
      const client = globalData.gameClient as mjClientBase;
      client.sendOwn(311, requests[311], { pSite: globalData.mySite, code });
      showWarning(code);
      return null;
    }
    const aside = options.find((option) => isAside(option) && option.paiArr[0]?.paiVal === tile.value);
    const discards = options.filter((option) => !isAside(option));
    return (laysAside() && aside) || super.choose(tile, discards);
  }
}

const dataOf = ({ data }: mjClientBase) => data as kkfData;

type Told = Partial<Message<114> & Message<300>>;

/** The flip and a restored table name the same things otherwise. */
function readWild({ laizp, laiz, GudingGang, ...told }: Told) {
  const turned = laizp ?? told.LaiziPi ?? 0;
  const more = told.piziArr?.map(({ pizival }) => pizival) ?? [];
  const skins = [turned === ZHONG ? (told.GudingGang2 ?? BAI) : turned, GudingGang ?? told.GuDIngGang ?? ZHONG];
  return {
    paiVal: laiz ?? told.LaiziPi2 ?? 0,
    piziVal: [...new Set([...skins, ...more])].filter(Boolean),
    kind: KINDS[told.IsFengLai ?? 0],
  };
}

const flip = wildFlip('uigameLaizi_kkf', readWild);
const learnSkins = (client: mjClientBase, message: Told) => {
  dataOf(client).skins = readWild(message).piziVal;
};

const aside = (code: number): Step<mjClientBase> => ({ change: laidAside(), play: claim(code), hold: 1 });
const kong = (id: number): Step<mjClientBase> => ({ ...mahjongSteps[id], ack: 318 });

function takeHints(client: mjClientBase, { pSite }: Message<500>): void {
  if (pSite !== globalData.mySite) return;
  const { warnings = [], haveJinding = false } = dataOf(client).hints;
  Object.assign(client.data, { warnings, haveJinding, hints: {} });
}

/** The last draws are seen one by one. */
async function drawSlowly(client: mjClientBase, message: Message<111>): Promise<void> {
  await draw(client, message);
  if (dataOf(client).hailaoing) await client.gameDesk.wait(0.5);
}

/** What is left of the wall lies over the own discards for a while. */
function showLeft(client: mjClientBase): void {
  const { leavelPais, board } = dataOf(client);
  const own = board.seats[globalData.mySite];
  own?.discards.push(...leavelPais.map(({ paiVal }) => ({ value: paiVal, flag: COPIED })));
}

export const kkfSteps: Steps<mjClientBase> = {
  30: { play: beginAndTell, hold: 0 },
  111: { ...mahjongSteps[111], play: drawSlowly, hold: 2 },
  113: {
    play: (client) => {
      dataOf(client).hailaoing = true;
      hub.UiToast.showToast('即将开始海捞');
    },
    hold: 0,
    ack: 113,
    ackAfter: 1,
  },
  114: withMore(flip[114], (client, message: Message<114>) => {
    learnSkins(client, message);
    void (client.gameDesk as GameDesk).turnUp(message.laizp);
  }),
  203: kong(203),
  204: kong(204),
  205: kong(205),
  [SKIN]: aside(SKIN),
  [WILD]: aside(WILD),
  300: withMore(flip[300], (client, message: Message<300>) => {
    learnSkins(client, message);
    dataOf(client).userFanNum = message.fanshuArr;
  }),
  303: {
    play: (client, message: Notice) => {
      if (message.type === PUSHES) dataOf(client).pushing.push(message.playersite);
      showNotice(message);
    },
    hold: 0,
  },
  304: {
    play: (client, { FanshuArr }: Message<304>) => Object.assign(client.data, { userFanNum: FanshuArr }),
    hold: 0,
  },
  311: {
    play: (client, { pai_Arr: warnings }: Message<311>) => Object.assign(dataOf(client).hints, { warnings }),
    hold: 0,
  },
  317: { play: (client, { pai_Arr }: Message<317>) => Object.assign(client.data, { leavelPais: pai_Arr }), hold: 0 },
  500: withMore(mahjongSteps[500], takeHints),
  502: withMore(mahjongSteps[502], showLeft),
};

const steps: Steps<mjClientBase> = {
  ...kkfSteps,
  312: { play: (client, { s_site }: Message<312>) => Object.assign(client.data, { jinSite: s_site }), hold: 0 },
  315: {
    play: (client, { s_site, type }: Message<315>) => {
      dataOf(client).hints.haveJinding = s_site === globalData.mySite && type === 1;
    },
    hold: 0,
  },
  322: { change: openWinners, play: showWins, hold: 30 },
  340: { play: ({ data }, record: Message<340>) => Object.assign(data, { dahuData: record }), hold: 0 },
};

export const kaikoufan = (options: MahjongOptions & { messages: typeof fkkkf | typeof messages }) =>
  mahjong({
    data: kkfData,
    arrivals: { [Opt_Enum_MJ.Gold_Score]: () => false },
    replaces: { UiGameOper: 'uigameoper_kkf' },
    beside: ['uigameSelectBupai_kkf'],
    details: 'uiGameResult_kkf',
    calls: { [SKIN]: { sign: 'gang', voice: 56 }, [WILD]: { sign: 'gang', voice: 55 } },
    ...options,
  });

export default kaikoufan({ messages, steps });
