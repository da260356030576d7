import { suitOf } from '../board/Board.ts';

/** Which tiles players may give away when three tiles are exchanged at the start of a hand. */
interface SwapKind {
  /** Text that explains to the player which tiles they may give away. */
  words: string;
  /** From how many suits the three tiles to exchange may come. */
  suits: number;
  /** Whether players may keep their hand instead of exchanging tiles. */
  mayKeep?: boolean;
}

/** The rules for exchanging three tiles, by the number that the server sends. */
export const SWAP_KINDS: readonly SwapKind[] = [
  {
    words: '<color=#5f6686>请选择三张</c><color=#ff4021>同花色</c><color=#5f6686>的牌进行交换... </c>',
    suits: 1,
  },
  {
    words:
      '<color=#5f6686>请选择三张</c><color=#ff4021>同花色</c><color=#5f6686>的牌进行交换或者</c><color=#ff4021>牌好不换...</c>',
    suits: 1,
  },
  {
    words:
      '<color=#5f6686>请选择</c><color=#ff4021>一或两种花色</c><color=#5f6686>共三张牌进行交换或者</c><color=#ff4021>牌好不换</c>...',
    suits: 2,
  },
  {
    words: '<color=#5f6686>请选择</c><color=#ff4021>任意</c><color=#5f6686>三张手牌进行交换...</c>',
    suits: 3,
  },
  {
    words:
      '<color=#5f6686>请选择</c><color=#ff4021>任意</c><color=#5f6686>三张手牌进行交换或者</c><color=#ff4021>牌好不换...</c>',
    suits: 3,
    mayKeep: true,
  },
];

/**
 * Indexes in `SWAP_KINDS` of the two rules that allow any three tiles. With the second one, players may keep their hand
 * instead.
 */
export const [ANY_THREE, ANY_OR_NONE] = [3, 4];

const EXCHANGED_TILES = 3;

/** Whether a player may give these tiles away under this rule. An empty list means that they keep their hand. */
export function canExchange(kind: number, values: readonly number[]): boolean {
  const { suits: maxSuits, mayKeep: mayKeepHand } = SWAP_KINDS[kind]!;
  const keepsHand = !values.length;
  if (keepsHand) return !!mayKeepHand;
  const suitCount = new Set(values.map(suitOf)).size;
  return values.length === EXCHANGED_TILES && suitCount <= maxSuits;
}
