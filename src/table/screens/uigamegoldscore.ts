import { eventMananger } from '../../core/events/EventMananger.ts';
import { GmeventName } from '../../core/events/EventName.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableDataOrNull } from '../../core/state/openTable.ts';
import type { HandScores } from '../../core/wire/hall/coinRooms.ts';
import { clamp } from '../../engine/math.ts';
import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { COINS } from '../../services/player/items.ts';
import { balanceIn, currentRoom } from '../../services/rooms/roomRows.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { colorBackdrop, image, screen, text } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { GILDED } from '../../ui/kit/palette.ts';
import { mjDataBase } from '../client/mjDataBase.ts';
import { roomOf } from '../client/roomOf.ts';
import { waitEvenIfHidden } from '../client/waitEvenIfHidden.ts';
import { formatSigned, tableCurrency } from '../coins/amounts.ts';
import { mjTools } from '../mjTools.ts';
import type { Seat, View } from '../protocol/seats.ts';
import { SIGN_ENTRY_SECONDS, showSign } from './callSigns.ts';
import { amountPosition } from './SeatPlace.ts';
import { loadWinNamePicture } from './winNamePicture.ts';
import { isBareWin, isCheckPayment, isPlainName, winSignPicture } from './winSigns.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigamegoldscore: uigamegoldscore;
  }
}

/** Vertical position of a winning hand's name when it is announced in the middle of the screen. */
const CENTER_Y = 78;

export const scoreLayout = screen({
  'dim@': colorBackdrop('#12071F', 0.56, { hidden: true }),
  'rays@': image('art://light-rays', { at: [0, CENTER_Y], size: [1180, 1180], glow: true, hidden: true }),
  'sign@Sprite': image(null, { at: [0, CENTER_Y], size: [714, 340], hidden: true }),
  'words@Label': text('', {
    at: [0, CENTER_Y],
    fontSize: 110,
    weight: 900,
    ...GILDED,
    outlineWidth: 14,
  }),
  'root@': screen({}),
});

type Player = HandScores['players'][number];

/**
 * Scale of the names that aren't celebrated on the whole screen, and how far from the middle of the screen they may
 * extend.
 */
const [SMALL_SCALE, MAX_REACH] = [0.6, 620];

/** Size of the coin in front of an amount, and distance between two lines, relative to the font size. */
const [COIN_SCALE, LINE_HEIGHT] = [0.85, 1.1];
/**
 * Size of the amount that a doubling has added, and its distance below the gain, relative to the font size of the gain.
 * With a larger distance, it would cover the player's own tiles.
 */
const [ADDED_SCALE, ADDED_DISTANCE] = [0.7, 0.95];
/** How long the name of a winning hand is shown, and how long the amounts that players win or lose, in seconds. */
const [SIGN_TIME, SCORES_TIME] = [1.3, 1.5];
/**
 * How long a brief announcement is shown, in seconds. If `announceName` shows a name this briefly at a player's seat,
 * it plays no sound.
 */
export const BRIEF_SECONDS = 0.6;

/**
 * `extradata` contains the names of the winning hands, by seat. `players` contains what each player wins or loses,
 * which shows who pays. `hasOtherWinners` is set if the names at other seats are announced separately.
 */
type WinNames = Pick<HandScores, 'extradata'> & Partial<Pick<HandScores, 'players'>> & { hasOtherWinners?: boolean };

function payingSeats(players: readonly Player[]): Seat[] {
  const payers = players.filter(({ real_score: amount }) => amount < 0);
  return payers.map(({ user_id: uid }) => mjTools.getUidToSiteInGame(uid));
}

/** Returns a player's balance after a payment, even if the server sends only the amount. */
function balanceAfter({ user_id: uid, cur_score: oldBalance, real_score: change }: Player): number {
  if (oldBalance !== undefined) return oldBalance + change;

  // When the hand is over, the player's own balance may already have been updated.
  const isOwnUpToDate = uid === globalData.myUid && globalData.deskStateType === DeskState.over;
  if (isOwnUpToDate) return balanceIn(currentRoom());

  const shownBalance = globalData.getPlayerByUID(uid)?.score ?? 0;
  return shownBalance + change;
}

/** Announces the winners and their hands, then shows how the coins change hands. */
@window('ui_game_base://uigamegoldscore', scoreLayout)
export class uigamegoldscore extends formOf(scoreLayout) {
  /** Whether a doubled gain is shown as two amounts: the gain itself, and what the doubling has added. */
  protected readonly splitsDoubledGains: boolean = true;
  /** Whether a loss above the room's payout cap has the note "(破封)". */
  protected readonly notesExceededCap: boolean = true;

  override reload(): void {
    this.root.removeChildren();
    this.hideAnnouncedName();
    this.placeAnnouncement();
  }

  override wait(seconds: number): Promise<void> {
    return waitEvenIfHidden(this, seconds);
  }

  /**
   * Sets where the next name appears: at a seat, or in the middle of the screen if no seat is given. Hides the previous
   * name.
   */
  protected placeAnnouncement(seat?: Seat): void {
    this.sign.node.active = false;
    this.words.text = '';

    // The light behind the previous name stays only if the next name is shown in the middle, too.
    const main = hub.uiManager.get_loaded_ui('UiGameMain');
    const seatNode = seat === undefined ? null : main?.announcementNodeOf(mjTools.site_2_index(seat));
    if (seatNode) this.dim.active = this.rays.active = false;

    // The name is shown either as a picture or as text, so both are placed.
    const [x, y] = seatNode ? [seatNode.x, seatNode.y] : [0, CENTER_Y];
    this.sign.node.setPosition(x, y);
    this.words.node.setPosition(x, y);
  }

  /**
   * Hides the announced name of a winning hand. If the picture of the name is still loading, it isn't shown any more.
   */
  protected hideAnnouncedName(): void {
    this.trackOpening('name');
    this.dim.active = this.rays.active = this.sign.node.active = false;
    this.words.text = '';
  }

  /**
   * Announces the names of winning hands and payments one after another. Ordinary names appear at the players' seats. A
   * special name appears in the middle of the screen if it is the player's own or the only one, otherwise at its seat.
   */
  async showHuType({ extradata, players = [], hasOtherWinners = false }: WinNames): Promise<void> {
    const namesBySeat = extradata.split(',').map((name) => name.trim());
    const isForSeveralSeats = hasOtherWinners || namesBySeat.filter(Boolean).length > 1;

    for (const [site, name] of namesBySeat.entries()) {
      if (!name || isBareWin(name)) continue;

      // When hands are checked at the end of the wall, a player may have to pay several others. This payment is
      // announced only once, at the seats of those who pay.
      const isCheck = isCheckPayment(name);
      const isFirstWithName = namesBySeat.indexOf(name) === site;
      if (isCheck && !isFirstWithName) continue;

      const sites = isCheck ? payingSeats(players) : [site];
      const isShownAtSeats = isPlainName(name) && (await this.showNameAtSeats(sites, name));
      if (isShownAtSeats) continue;

      const isOwn = site === globalData.mySite;
      const isInMiddle = isOwn || !isForSeveralSeats;
      this.placeAnnouncement(isInMiddle ? undefined : site);
      await this.announceName(name, isOwn || (isInMiddle && this.isGreat(name)));
    }
  }

  /** Whether a hand with this name is celebrated on the whole screen even if another player has won with it. */
  protected isGreat(name: string): boolean {
    return !!tableDataOrNull(mjDataBase)?.bigHuType.has(name);
  }

  /** Briefly shows a name at these seats. Returns false if the table's main window isn't loaded. */
  protected async showNameAtSeats(sites: readonly Seat[], name: string): Promise<boolean> {
    const main = hub.uiManager.get_loaded_ui('UiGameMain');
    if (!main) return false;

    // The player's own amount appears in the same place afterwards, so the name already fades out then.
    const fullyShownSeconds = BRIEF_SECONDS - SIGN_ENTRY_SECONDS;
    for (const site of sites) {
      const announcementNode = main.announcementNodeOf(mjTools.site_2_index(site));
      showSign(announcementNode, winSignPicture(name)!, fullyShownSeconds);
    }

    await this.wait(BRIEF_SECONDS);
    return true;
  }

  /**
   * Shows the name of a winning hand where `placeAnnouncement` has put it: as a picture if there is one, otherwise as
   * text.
   */
  protected async announceName(name: string, isLarge: boolean, seconds = SIGN_TIME): Promise<void> {
    const isCurrent = this.trackOpening('name');
    const picture = await loadWinNamePicture(name);
    if (!isCurrent()) return;

    this.sign.node.active = !!picture;
    this.sign.picture = picture;
    this.words.text = picture ? '' : name;

    const nameNode = picture ? this.sign.node : this.words.node;
    keepOnScreen(nameNode);
    stopTweens(nameNode);
    const [startScale, finalScale] = isLarge ? [1.6, 1] : [1, SMALL_SCALE];
    nameNode.setScale(startScale);
    tween(nameNode).to(0.18, { scale: finalScale }, { ease: 'cubicOut' }).start();

    // Rays turn slowly behind a large name.
    this.dim.active = this.rays.active = isLarge;
    if (isLarge) {
      stopTweens(this.rays);
      tween(this.rays).by(30, { angle: -360 }).forever().start();
      hub.AudioHelper.Self?.playClip(AudioName.eff_hu_liuguang);
    } else if (seconds > BRIEF_SECONDS) {
      hub.AudioHelper.Self?.playClip(AudioName.eff_out);
    }

    await this.wait(seconds);
  }

  /** Shows how much each player wins or loses, then closes the window unless it shows something newer by then. */
  async showScore(scores: HandScores, isCurrent = this.trackOpening()): Promise<void> {
    // Hides the name of the winning hand, because it might cover a balance that changes now. If a newer payment is
    // already being announced, its name stays.
    if (isCurrent()) this.hideAnnouncedName();

    // After a draw, nobody may win or lose anything.
    const haveCoinsMoved = scores.players.some(({ real_score }) => real_score !== 0);
    if (haveCoinsMoved) hub.AudioHelper.Self?.playClip(AudioName.eff_add_score);
    this.showAmounts(scores);
    void this.wait(0.2).then(() => this.reportNewBalances(scores));

    await this.wait(SCORES_TIME);
    if (isCurrent()) this.hide();
  }

  /** Reports the players' balances after a payment, so that their panels show them. */
  protected reportNewBalances({ players }: HandScores): void {
    const balances = players.map((player) => ({ uid: player.user_id, cur_score: balanceAfter(player) }));
    eventMananger.sendEvent(GmeventName.g_goldPiaofenEnd, balances);
  }

  protected showAmounts({ players }: HandScores): void {
    for (const player of players) if (player.real_score) this.showSum(player);
  }

  /** Formats the amount that a player wins or loses: coins with all digits, other currencies abbreviated. */
  protected formatSum(amount: number): string {
    if (tableCurrency().item !== COINS) return formatSigned(amount);
    return amount > 0 ? `+${amount}` : `${amount}`;
  }

  /**
   * Returns the note behind the amount that a player wins or loses: whether they are out of coins, or whether the loss
   * reaches or exceeds the room's payout cap.
   */
  protected sumNoteOf({ is_kick }: Player, score: number): string {
    if (is_kick) return '(破产)';

    const payoutCap = roomOf()?.cap;
    const loss = -score;
    if (loss <= 0 || !payoutCap || loss < payoutCap) return '';
    if (loss === payoutCap) return '(封顶)';
    return this.notesExceededCap ? '(破封)' : '';
  }

  /**
   * Shows the amount that a player wins or loses. Returns its node, or null if the player has already left the desk. If
   * a player has several amounts, `line` is the number of this one, from 0.
   */
  protected showSum(player: Player, line = 0): Node | null {
    const { user_id: uid, real_score: totalAmount, is_double: doubling = 0 } = player;
    const view: View = mjTools.site_2_index(mjTools.getUidToSiteInGame(uid));
    const isAtDesk = view >= 0;
    if (!isAtDesk) return null;

    const isGain = totalAmount > 0;
    const style = amountStyle(isGain, view);
    const lineHeight = LINE_HEIGHT * style.fontSize;
    // Further lines of the player's own sums go up, away from their tiles.
    const offsetY = line * (view === 0 ? lineHeight : -lineHeight);
    const addAmount = (amount: number) => {
      const sumText = `${this.formatSum(amount)}${this.sumNoteOf(player, amount)}`;
      return this.addSumLabel(sumText, view, offsetY, style);
    };

    const isSplit = this.splitsDoubledGains && doubling > 0 && isGain;
    if (!isSplit) return addAmount(totalAmount);

    // A doubled gain is shown as two amounts: the gain itself, and what the doubling has added.
    const gain = Math.round(totalAmount / 2);
    const gainNode = addAmount(gain);
    this.addDoublingLabel(totalAmount - gain, view, style);
    return gainNode;
  }

  /** Adds the amount that a doubling has added to a gain, in smaller letters below the gain. */
  private addDoublingLabel(amount: number, view: View, gainStyle: ReturnType<typeof amountStyle>): void {
    const style = {
      ...gainStyle,
      fontSize: ADDED_SCALE * gainStyle.fontSize,
      color: '#FCA6A6',
      colors: null,
      outlineWidth: 7,
    };
    const offsetY = -ADDED_DISTANCE * gainStyle.fontSize;
    this.addSumLabel(`${this.formatSum(amount)}(加倍)`, view, offsetY, style);
  }

  /** Adds an amount, with a coin in front of it, at a player's panel. `offsetY` moves it up, for several lines. */
  private addSumLabel(words: string, view: View, offsetY: number, style: ReturnType<typeof amountStyle>): Node {
    const label = buildNode(text(words, style), 'score', this.root);
    const { width: wordsWidth } = transformOf(label);

    // Tournaments and friend rooms are played for points, so their sums have no coin.
    const coinSize = globalData.isForCoins() ? COIN_SCALE * style.fontSize : 0;
    if (coinSize) {
      const coinX = -(wordsWidth + coinSize) / 2;
      buildNode(image(tableCurrency().icon, { at: [coinX, 0], size: [coinSize, coinSize] }), 'coin', label);
    }

    // `amountPosition` returns the center of coin and text together. The text's own center is half a coin further right.
    const [centerX, y] = amountPosition(this.node, view, wordsWidth + coinSize);
    label.setPosition(centerX + coinSize / 2, y + offsetY);
    floatIn(label);
    return label;
  }
}

/**
 * Returns the text style for an amount that a player wins or loses: golden for a gain, and larger for the own player.
 */
export const amountStyle = (isGain: boolean, view: View) => ({
  fontSize: view === 0 ? 60 : 38,
  weight: 900 as const,
  colors: isGain ? GILDED.colors : null,
  color: '#DDE6FF',
  outline: isGain ? GILDED.outline : '#2A2F66',
  outlineWidth: 9,
});

/** Moves a name towards the middle if it would leave the screen, as a long one does at the seats on both sides. */
function keepOnScreen(nameNode: Node): void {
  const halfWidth = (SMALL_SCALE * transformOf(nameNode).width) / 2;
  const maxX = Math.max(0, MAX_REACH - halfWidth);
  nameNode.x = clamp(nameNode.x, -maxX, maxX);
}

/** Moves a label in from the left to its position. */
export function floatIn(label: Node): void {
  const { x } = label;
  label.opacity = 0;
  label.x = x - 110;
  tween(label).to(0.15, { x, opacity: 255 }, { ease: 'cubicOut' }).start();
}
