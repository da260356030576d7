import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import type { Option } from '../../table/client/offer.ts';
import { defineSteps, type Steps } from '../../table/client/steps.ts';
import { mjTools } from '../../table/mjTools.ts';
import { showRuleTip, showTip } from '../../table/overlays/showTip.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { revealWinners, showWins } from '../../table/shows/showWins.ts';
import { doHorsesAddDoublings, kwxData, type RevealWay, type Wait } from './kwxData.ts';
import { crazy as messages } from './messages.ts';
import { type Client, formatCount, kwxSteps, showWaits } from './steps.ts';
import { kawuxing } from './table.ts';

/** Patterns that are celebrated with a camera move over the winning hand. */
export const GREAT_PATTERNS = [
  ...['碰碰胡', '卡五星', '清一色', '手抓一', '明四归', '暗四归'],
  ...['七对', '龙七对', '小三元', '大三元'],
];
/** Tips that are shown at the player's seat, by `type` in the message. */
const TIP_TEXTS: Record<number, string | undefined> = { 1: '亮倒后才可胡牌' };
/** View that stands for the middle of the table instead of a seat. */
const CENTER_VIEW = 5;

/**
 * Orders ways to reveal a hand: more awaited tiles first, then the higher multiplier, then more triplets that stay face
 * down.
 */
const compareWays = (a: RevealWay, b: RevealWay): number =>
  b.awaitedTiles.length - a.awaitedTiles.length || b.multiple - a.multiple || b.covered.length - a.covered.length;

/** Data of games where the client chooses which triplets stay face down, not the player. */
export class crazyData extends kwxData {
  override bigHuType = new Set(GREAT_PATTERNS);

  /** In these games, the server sends the stake of a great win as it is if the room is played for coins. */
  override get stakeFactor(): number {
    return globalData.isSuibeiRule() ? super.stakeFactor : 1;
  }

  /**
   * If horses (tiles drawn after a win) add doublings, the resulting multiplier is shown as well. In the other games,
   * `init_hufen` is set if only one horse is drawn, so there is no number of hits to show.
   */
  override horseText(hits: number): string {
    const isSingleHorse = !doHorsesAddDoublings() && !!this.horses!.init_hufen;
    if (!isSingleHorse) return super.horseText(hits);
    return hits ? '中马' : '买马';
  }

  override beginShowing(options: readonly Option[]) {
    return this.selectDiscard(options.filter(({ operCode }) => operCode === Opt_Enum_MJ.LIANG_DAO));
  }

  /**
   * Chooses the triplets that stay face down: as many as possible without losing a tile that the hand waits for or
   * lowering its value.
   */
  protected override tripletsToCover(discardValue: number): number[] {
    const [bestWay] = this.ways.filter((way) => way.discard === discardValue).sort(compareWays);
    return bestWay?.covered ?? [];
  }
}

export const crazySteps: Steps = defineSteps(messages, {
  ...kwxSteps,
  // Only sent if both dice show the same number.
  EQUAL_DICE: { play: doubleHand, holdSeconds: 1.5 },
  REVEAL_FIRST_TIP: {
    play: (_client, { site, type }) => {
      const tip = TIP_TEXTS[type];
      if (tip) showRuleTip(mjTools.site_2_index(site), tip);
    },
    holdSeconds: 0,
  },
  AWAITED_TILE_COUNTS: { play: showTileCounts, holdSeconds: 0 },
  WIN_ANIMATION: { change: revealWinners, play: showWins, holdSeconds: 30 },
});

/** Marks the hand as doubled, and announces this to the players. */
export async function doubleHand({ data }: Client): Promise<void> {
  data.isDoubled = true;
  // Shown below the sign, because afterwards the banker is told to discard in the same place.
  showTip('本局上楼!');
  await hub.uiManager.get_loaded_ui('UiGameMain')?.show_sign(CENTER_VIEW, 'shanglou');
}

/** Shows how many copies are left of each tile that a revealed hand waits for. */
function showTileCounts(
  client: Client,
  { playerLiangDataArr: hands }: MessageOf<typeof messages.AWAITED_TILE_COUNTS>,
): void {
  const waits = hands.map(({ psite, hulist }): [Seat, Wait[]] => {
    const awaitedTiles = hulist.map(({ paival, num }) => ({ value: paival, note: formatCount(num) }));
    return [psite, awaitedTiles];
  });
  showWaits(client, waits);
}

export const crazyWindows = {
  UiGameOper: 'uigameshiykwxoper',
  uiGameting: 'uigameshiykwxting',
  uigamecjwfkwxhupai: 'uigameshiykwxhupai',
  uigameOperTips: 'uigameshiykwxopertips',
} as const;

export default kawuxing({
  messages,
  data: crazyData,
  steps: crazySteps,
  replaces: crazyWindows,
  details: 'uigameshiykwxresult',
});
