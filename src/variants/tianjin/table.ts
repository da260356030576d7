import { addMeld } from '../../table/board/changes.ts';
import { MjSoundBase } from '../../table/client/MjSoundBase.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { mjDataBase, type SeatMarks } from '../../table/client/mjDataBase.ts';
import { currentOptions } from '../../table/client/roomOf.ts';
import { defineSteps, type Step } from '../../table/client/steps.ts';
import { showMeld } from '../../table/client/turns.ts';
import { type MahjongOptions, mahjongTable } from '../../table/mahjong.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { common } from '../../table/protocol/common.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { kongWords } from './kongWords.ts';
import { WIN_CLIPS } from './winNames.ts';

/** Announces all patterns of a winning hand in one phrase. */
class tianjmjHuSound extends MjSoundBase {
  override readonly words = Object.fromEntries(
    Object.entries(WIN_CLIPS).map(([text, clipNumber]) => [clipNumber, text]),
  );

  override playHutypeSound(site: Seat, text: string): void {
    const clipNumber = WIN_CLIPS[text.split(':')[0]!];
    // Uses the standard voice, because voices that players can buy don't have these phrases.
    if (clipNumber) void this.speak(site, clipNumber, false);
  }
}

export class tianjinData extends mjDataBase {
  /** In friend rooms, the banker or the other players may not be asked for a raise. They then have no badge for it. */
  override seatMarks(seat: Seat): SeatMarks {
    // These two options are the same in all games of this region.
    const { asksBanker, asksOthers } = currentOptions(4024);
    const isAsked = (seat === this.currZhuangSite ? asksBanker : asksOthers) !== 0;
    return isAsked ? super.seatMarks(seat) : {};
  }

  /** Returns the names of what has multiplied a player's win in addition to its patterns. */
  protected winMultipliers(_seat: Seat): string[] {
    return [];
  }

  /**
   * Whether the player's raise has multiplied a payment for the win. Raises only count between the banker and another
   * player.
   */
  private hasRaiseCounted(seat: Seat): boolean {
    const { currZhuangSite: banker, huSites } = this;
    const [winner] = huSites;
    if (winner === undefined) return false;
    return seat === winner || seat === banker || winner === banker;
  }

  /**
   * The settlement also names everything else that has changed the payments, because it covers the badges that show this
   * during the hand. Raises and kongs come last, because the multiple of the win doesn't include them.
   */
  override resultWords(seat: Seat) {
    const { patterns, details } = super.resultWords(seat);
    const multipliers = this.huSites.includes(seat) ? this.winMultipliers(seat) : [];

    const hasRaised = this.raises[seat]! > 0 && this.hasRaiseCounted(seat);
    const { badges = [] } = hasRaised ? super.seatMarks(seat) : {};
    const raises = badges.map(({ words }) => words);
    const kongs = kongWords(this.scoreOf(seat));
    return { patterns: [...patterns, ...multipliers], details: [...details, ...raises, ...kongs] };
  }
}

const KONG_CALL = { sign: 'gang', voice: 53 };

/** Returns the step that lays down a group of tiles which only counts as a kong by the rules of this region. */
export const kongStep = (code: number): Step<mjClientBase> => ({
  change: addMeld(code),
  play: showMeld(code),
  holdSeconds: 2,
});

/** Defines a table of this region. Its own steps and calls are added to those that all these tables have. */
export const tianjin = ({ steps, calls, ...options }: MahjongOptions = {}) =>
  mahjongTable({
    data: tianjinData,
    voice: tianjmjHuSound,
    steps: {
      ...defineSteps(common, { OPT_FLOWER: kongStep(common.OPT_FLOWER), OPT_YKXIANG: kongStep(common.OPT_YKXIANG) }),
      ...steps,
    },
    calls: { [Opt_Enum_MJ.OPT_FLOWER]: KONG_CALL, [Opt_Enum_MJ.OPT_YKXIANG]: KONG_CALL, ...calls },
    ...options,
  });

/**
 * The basic table of this region. The banker and the other players can raise the payments between them, and only
 * self-drawn tiles win.
 */
export default tianjin({ details: 'UiGameResult' });
