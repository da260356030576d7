import type { HandResult, HandScores } from '../../src/core/wire/hall/coinRooms.ts';
import { formatAmount } from '../../src/table/coins/amounts.ts';
import { isBareWin, isPlainName, winSignPicture } from '../../src/table/screens/winSigns.ts';
import type { Table } from '../../src/table/table.ts';
import type { SentMessage } from './SentMessages.ts';
import { MIDDLE } from './Sights.ts';

/** Something that players must see after a message. */
export interface Effect {
  /** The text, or a part of it, or of the address of the picture. */
  look: string;
  /** The seat at which it appears, or `MIDDLE`. If undefined, it may appear anywhere. */
  seat?: number;
  /** Whether players only see it at other seats than their own. */
  isForOthers?: boolean;
}

/** A message that reports something about a seat. */
interface OfSeat {
  pSite: number;
}

const at = (seat: number, look: string): Effect => ({ look, seat });
const anywhere = (...looks: readonly string[]): Effect[] => looks.map((look) => ({ look }));
const atOthers = (seat: number, look: string): Effect => ({ look, seat, isForOthers: true });
const faceOf = (tile: number) => `pl_pai2d/${tile}`;

/** Names of the element cards, in the order in which messages list them. */
const ELEMENTS = ['wind', 'forest', 'fire', 'mountain'];

const WON = '胡牌';
/** Texts for players without a ready hand, with one, and for winners, in the order of the values in messages. */
const READY_STATES = ['未叫嘴', '已叫嘴', WON];

/** Lightning strikes the tiles that a player has laid out, such as those of a kong. */
const lightning = ({ pSite }: OfSeat) => [at(pSite, 'light-glow')];

/**
 * Names of the pictures that announce a player's move at their seat, by the message that reports the move. The `calls`
 * of a game's table can name others.
 */
const SIGNS: Readonly<Record<string, string>> = {
  OPT_CHI: 'chi',
  OPT_PENG: 'peng',
  OPT_MGANG: 'gang',
  OPT_AGANG: 'gang',
  OPT_BGANG: 'gang',
  FENGTOU_GANG_ZFB: 'gang',
  FENGTOU_GANG_DNXB: 'gang',
  CHAN: 'chan',
  KONG_WIN: 'cihu',
  OPT_BUHUA: 'buhua',
  OPT_BUHUA_DUO: 'buhua',
  BU_PAI: 'buhua',
};

/** What else players see after a message. Messages that only some games have are listed here, too. */
const EFFECTS: Readonly<Record<string, (content: any, viewerUid: number) => readonly Effect[]>> = {
  // Before the first turn.
  OPT_INIT: () => anywhere('对局开始'),
  DING_ZHUANG: ({ zhuangsite: banker }) => [at(banker, 'mark-zhuang')],
  ZUOZHUANG_START: () => anywhere('坐庄', '不坐'),
  LAZHUANG_BROST: ({ pSite, zhuangsite: banker, piao: raise }) =>
    pSite === banker ? [] : [at(pSite, raise ? `call-la${raise}` : 'call-bula')],
  EQUAL_DICE: () => anywhere('本局上楼!', 'call-shanglou'),
  HUAN_SAN_Z: () => anywhere('mark-choosing', '确定'),
  HUAN_SAN_Z_REPLY: ({ pSite }) => [atOthers(pSite, 'mark-ready')],
  WILD_TILES: ({ LaiZiInfo: [wild] }) => anywhere(faceOf(wild.PaiVal)),

  // Moves.
  OPT_MGANG: lightning,
  OPT_AGANG: lightning,
  OPT_BGANG: lightning,
  OPT_BUHUA: () => anywhere('light-glow'),
  OPT_BUHUA_DUO: () => anywhere('light-glow'),
  BU_PAI: lightning,
  CHAQI_PAI: ({ pSite }) => [at(pSite, 'tile-flag')],
  OPT_BAOTING: ({ pSite }) => [at(pSite, '报听')],
  DU_BAO: ({ pSite }) => [at(pSite, '独暴')],
  FIRST_CHICKEN: ({ pSite, jipaiFlg: kind }) => (kind > 0 ? [at(pSite, kind === 1 ? '冲锋' : '责任')] : []),
  REVEAL_FIRST_TIP: () => anywhere('亮倒后才可胡牌'),
  // Some games only send the values of the awaited tiles.
  REVEALED_HAND: ({ pSite, hupaiArr: awaited = [] }) =>
    awaited.map((tile: number | { paiVal: number }) =>
      atOthers(pSite, faceOf(typeof tile === 'number' ? tile : tile.paiVal)),
    ),
  CARDS_RECEIVED: ({ playerArr }) =>
    playerArr.flatMap(({ changeTimes }: { changeTimes: number[] }, seat: number) =>
      changeTimes.flatMap((count, index) => (count > 0 ? atOthers(seat, `element-${ELEMENTS[index]}`) : [])),
    ),
  winValueChanged: ({ real_score: coins }) => (coins ? anywhere(`${formatAmount(coins)}金币`) : []),
  ENTER_JSSK: () => anywhere('决', '胜', '时', '刻'),

  // Wins. The rays belong to the winner's effect.
  OPT_HU: ({ pSite }) => [at(pSite, 'call-'), at(pSite, 'light-rays')],
  EARLY_WIN: ({ site }) => [at(site, 'call-qishouhu')],
  ANGER_CARDS_OFFER: () => anywhere('anger-card-back'),
  ANGER_CARD: ({ BeiVal: multiplier }) => anywhere('anger-card', `×${multiplier}`),
  BIRDS: ({ niaodata: birds = [] }) => anywhere(...birds.map(({ value }: { value: number }) => faceOf(value))),
  HORSES: ({ maima_data: horses }) => {
    const hits = horses.filter(({ iszhongma: isHit }: { iszhongma: number }) => isHit).length;
    return horses.length > 1 ? anywhere(`中${hits}马`) : [];
  },
  CHICKEN_RESULT: ({ playerArr }) => {
    const states = playerArr.map(({ isTing: state }: { isTing: number }) => READY_STATES[state]);
    // If several players have won on a discard, the message also lists the discarder as a winner.
    const hasWrongWinner = states.filter((state: string) => state === WON).length > 1;
    return anywhere('mark-pi', '鸡', ...(hasWrongWinner ? [] : states));
  },
  coinHandSettled: ({ players }: HandResult, viewerUid) => {
    const { real_score: result } = players.find(({ user_id }) => user_id === viewerUid)!;
    return result ? anywhere(result > 0 ? 'word-win' : 'word-lose') : [];
  },
  coinsPaid: ({ extradata }: HandScores) => anywhere(...specialNames(extradata)),
};

/** Returns the pictures with the names of special hands. Ordinary wins are already announced when they happen. */
function specialNames(extradata: string): string[] {
  // Games in which the winners play on add numbers to the names, and only announce some of them.
  if (extradata.includes(';')) return [];

  const names = new Set(extradata.split(/[ ,]/));
  const isSpecial = (name: string) => !isPlainName(name) && !isBareWin(name);
  return [...names].filter(isSpecial).flatMap((name) => winSignPicture(name) ?? []);
}

/**
 * Lists what players must see after a message. `call` describes how the game's table announces the move, if it differs
 * from other games.
 */
export function effectsOf(
  { name, content }: SentMessage,
  viewerUid: number,
  call?: NonNullable<Table['calls']>[number],
): readonly Effect[] {
  const sign = call?.sign ?? SIGNS[name];
  const others = EFFECTS[name]?.(content, viewerUid) ?? [];
  if (!sign) return others;

  const seat = call?.isInMiddle ? MIDDLE : (content.pSite ?? content.site);
  return [at(seat, `call-${sign}`), ...others];
}
