import type { Table } from '../../src/table/table.ts';
import type { KnownSeat } from './KnownSeat.ts';
import type { SentMessage } from './SentMessages.ts';
import { MIDDLE, type Sight } from './Sights.ts';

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

/**
 * What else players see after a message: texts, or parts of the addresses of pictures. What begins with @ appears at the
 * seat that the message names, everything else anywhere on the screen.
 */
const EFFECTS: Readonly<Record<string, readonly string[]>> = {
  // Before the first turn.
  OPT_INIT: ['对局开始'],
  ZUOZHUANG_START: ['坐庄', '不坐'],
  LAZHUANG_END: ['call-la', '拉'],
  EQUAL_DICE: ['本局上楼!', 'call-shanglou'],
  HUAN_SAN_Z: ['mark-choosing', '确定'],

  // Moves. The light is the lightning that strikes tiles which a player has laid out.
  OPT_MGANG: ['@light-glow'],
  OPT_AGANG: ['@light-glow'],
  OPT_BGANG: ['@light-glow'],
  OPT_BUHUA: ['@light-glow'],
  OPT_BUHUA_DUO: ['@light-glow'],
  BU_PAI: ['@light-glow'],
  CHAQI_PAI: ['tile-flag'],
  OPT_BAOTING: ['报听'],
  REVEAL_FIRST_TIP: ['亮倒后才可胡牌'],
  AWAITED_TILES: ['pl_pai2d'],
  CARDS_RECEIVED: ['element-'],
  ENTER_JSSK: ['决', '胜', '时', '刻'],

  // Wins. The rays belong to the winner's effect.
  OPT_HU: ['@call-', '@light-rays'],
  EARLY_WIN: ['@call-qishouhu'],
  ANGER_CARDS_OFFER: ['anger-card-back'],
  ANGER_CARD: ['anger-card'],
  FATE: ['pl_pai2d'],
  BIRDS: ['pl_pai2d'],
  HORSES: ['pl_pai2d'],
  CHICKEN_RESULT: ['mark-pi', '鸡'],
};

/** How long after a message its effects appear at the latest, in milliseconds. Earlier moves are shown first. */
const MAX_DELAY = 10_000;

interface Effect {
  look: string;
  /** The position on the screen where it must appear; anywhere if undefined. */
  position?: number;
}

/** Lists what players haven't seen, or only at another seat, although the server has reported a move or an event. */
export function missingEffects(
  messages: readonly SentMessage[],
  sights: readonly Sight[],
  seats: readonly KnownSeat[],
  calls: Table['calls'] = {},
): string[] {
  // Each sight is the effect of one message only.
  const explained = new Set<Sight>();

  return messages.flatMap(({ id, name, content, at }) => {
    const seat = seats[content?.pSite ?? content?.site];
    const expected = effectsOf(name, seat?.position ?? MIDDLE, calls[id]);

    return expected.flatMap(({ look, position }) => {
      const isEffect = (sight: Sight) =>
        sight.look.includes(look) &&
        (position === undefined || sight.position === position) &&
        sight.at >= at &&
        sight.at < at + MAX_DELAY &&
        !explained.has(sight);
      const effect = sights.find(isEffect);
      if (effect) explained.add(effect);
      return effect ? [] : `${name}: ${look} hasn't appeared${position === undefined ? '' : ` at ${seat?.label}`}`;
    });
  });
}

function effectsOf(name: string, position: number, call?: NonNullable<Table['calls']>[number]): Effect[] {
  const sign = call?.sign ?? SIGNS[name];
  const others = EFFECTS[name] ?? [];
  return [
    ...(sign ? [{ look: `call-${sign}`, position: call?.isInMiddle ? MIDDLE : position }] : []),
    ...others.map((look) => (look.startsWith('@') ? { look: look.slice(1), position } : { look })),
  ];
}
