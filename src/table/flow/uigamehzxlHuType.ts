import { globalData } from '../../core/state/GlobalData.ts';
import { tableData } from '../../core/state/openTable.ts';
import type { HandScores } from '../../core/wire/hall/coinRooms.ts';
import { hub } from '../../hub.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import type { MjSoundBase } from '../client/MjSoundBase.ts';
import { mjTools } from '../mjTools.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import type { common } from '../protocol/common.ts';
import type { Seat } from '../protocol/seats.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import { BRIEF_SECONDS, scoreLayout, uigamegoldscore } from '../screens/uigamegoldscore.ts';
import { isPlainName } from '../screens/winSigns.ts';
import { parsePaymentItems, WIN } from './flow.ts';
import { flowData } from './flowData.ts';
import { AnnouncementLevel, kindsToAnnounce, PLAIN_WIN, type WinKind } from './winKinds.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigamehzxlHuType: uigamehzxlHuType;
  }
}

/** How long the table waits after announcing that several players have won at once, in seconds. */
const MULTI_WIN_SECONDS = 1;
/**
 * How long the sign for several wins at once stays, in seconds. It has to fade out before the coins appear in the same
 * place.
 */
const MULTI_WIN_SIGN_SECONDS = 0.6;

/**
 * Message about a win. `site` is the seat whose discard several players have won on, counted from 1, or 0 for none. At
 * some tables, `isPoFeng` reports that the win has reached the payout cap.
 */
type Effects = MessageOf<typeof common.WIN_EFFECTS> & { isPoFeng?: number };

const gameSound = () => globalData.gameSound as MjSoundBase | undefined;

/** Returns the name that is announced instead of the win's patterns, or an empty text if there is none. */
function specialWinName({ isPoFeng, isZhan }: Effects): string {
  if (isPoFeng) return '封顶';
  return isZhan ? '绝杀' : '';
}

/** Announces what a player has won with, and later shows the coins for it, in the middle of a running hand. */
@window('ui_hzxl://uigamehzxlHuType', scoreLayout)
export class uigamehzxlHuType extends uigamegoldscore {
  // A loss can be the sum of payments to several players. The cap applies to each of them, so the sum may be higher.
  protected override readonly notesExceededCap: boolean = false;

  /** Announces who has won and with what. If several players have won at once, only marks them. */
  async showEffects(effects: Effects): Promise<void> {
    const { texiao: effectsBySeat, site: discarderNumber, isPoFeng: hasReachedCap } = effects;
    const winners = [...effectsBySeat.keys()].filter((seat) => effectsBySeat[seat]!.idxArr.length);

    // The server only names a discarder if several players have won on the same discard.
    const discarder = discarderNumber > 0 ? discarderNumber - 1 : null;
    const haveSeveralWon = winners.length > 1 || discarder !== null;
    if (haveSeveralWon && !hasReachedCap) {
      await this.announceSeveralWins(winners, discarder);
      return;
    }

    const isCurrent = this.trackOpening('call');
    const specialName = specialWinName(effects);
    // Undefined if the server has sent no patterns for any player.
    const [winner] = winners;
    if (specialName) {
      if (winner !== undefined) gameSound()?.playHutypeSound(winner, specialName);
      await this.announceName(specialName, true);
    } else if (winner !== undefined) {
      await this.announceKinds(winner, effectsBySeat[winner]!.idxArr, isCurrent);
    }

    // The name is hidden now and not when the coins for the win are shown. These may take a while, because some games
    // first turn over a card, and the server waits for players with slow devices.
    if (isCurrent()) this.hideAnnouncedName();
  }

  /** Marks each winner and, if they have won on a discard, the player who discarded the tile. */
  private async announceSeveralWins(winners: readonly Seat[], discarder: Seat | null): Promise<void> {
    const main = hub.uiManager.get_loaded_ui('UiGameMain');
    if (discarder !== null)
      void main?.show_sign(mjTools.site_2_index(discarder), 'yipaoduoxiang', MULTI_WIN_SIGN_SECONDS);

    for (const seat of winners) {
      void main?.show_oper(mjTools.site_2_index(seat), Opt_Enum_MJ.OPT_HU);
      gameSound()?.playHutypeSound(seat, '');
    }

    await this.wait(MULTI_WIN_SECONDS);
  }

  /** Announces the patterns and ways of winning of one winner, one after the other. */
  private async announceKinds(winner: Seat, kindIds: readonly number[], isCurrent: () => boolean): Promise<void> {
    const { winKinds } = tableData(flowData);
    const kinds = kindsToAnnounce(kindIds, winKinds);
    // Nothing is shown for a plain hand, but its name is spoken, because it may be the only announcement of the win. A
    // hand whose pattern has no name isn't plain.
    const isPlain = kindIds.some((id) => winKinds[id]?.name === PLAIN_WIN);
    if (!kinds.length) gameSound()?.playHutypeSound(winner, isPlain ? PLAIN_WIN : '');

    for (const kind of kinds) {
      gameSound()?.playHutypeSound(winner, kind.name);
      await this.showKind(winner, kind);
      if (!isCurrent()) return;
    }
  }

  /**
   * Shows the name of a pattern or way of winning, large in the middle of the screen or smaller at the winner's seat.
   */
  private showKind(winner: Seat, { name, level }: WinKind): Promise<unknown> {
    const isOwn = winner === globalData.mySite;
    const isInMiddle = isOwn || level === AnnouncementLevel.largeForAll;
    this.placeAnnouncement(isInMiddle ? undefined : winner);

    // Ordinary names, such as 自摸, are only shown for a moment at the winner's seat, even for the player's own win.
    const isOrdinary = !level && isPlainName(name);
    if (isOrdinary) return this.showNameAtSeats([winner], name);

    if (level === AnnouncementLevel.brief) return this.announceName(name, false, BRIEF_SECONDS);
    return this.announceName(name, isInMiddle);
  }

  /** Shows the coins for a win. If the win is still being announced, the announcement ends. */
  override reload(): void {
    this.trackOpening('call');
    super.reload();
  }

  /** Shows what a payment is for. The names of winning hands are left out, because they have already been announced. */
  override showHuType({ extradata, players }: HandScores): Promise<void> {
    const names = parsePaymentItems(extradata).map(({ detail, hu_type }) => (hu_type === WIN ? '' : detail));
    return super.showHuType({ extradata: names.join(), players });
  }
}
