import { eventMananger } from '../../core/events/EventMananger.ts';
import { GmeventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { Node } from '../../engine/Node.ts';
import { trackLatest } from '../../engine/trackLatest.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { colorBackdrop, image, screen, text } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { GILDED } from '../../ui/kit/palette.ts';
import { roomOf } from '../client/roomOf.ts';
import { currencyIcon, formatHandResult } from '../coins/amounts.ts';
import type { HandScores } from '../handResults.ts';
import { mjTools } from '../mjTools.ts';
import type { Seat, View } from '../protocol/seats.ts';
import { showSign } from './callSigns.ts';
import { amountPosition } from './SeatPlace.ts';
import { loadWinNamePicture } from './winNamePicture.ts';
import { isBareWin, isCheckPayment, isPlainName, winSignPicture } from './winSigns.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigamegoldscore: uigamegoldscore;
  }
}

/** Vertical position of a hand's name that is shown in the middle of the screen. */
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

/** Scale of the names of other players' hands, and how far from the middle of the screen they may extend. */
const [SMALL_SCALE, MAX_REACH] = [0.6, 620];

/** Size of the coin in front of a sum, relative to the font size. */
const COIN_SCALE = 0.85;
/** How long names and sums are shown, in seconds. */
const [SIGN_TIME, SCORES_TIME] = [1.3, 1.5];
/** How long a brief announcement is shown, in seconds. `announceName` plays no sound for it at a player's seat. */
export const BRIEF_SECONDS = 0.6;

/** The names of the winning hands by seat, and the sums, which show who pays. */
type WinNames = Pick<HandScores, 'extradata'> & Partial<Pick<HandScores, 'players'>>;

/** Announces the winners and their hands, then shows how the coins change hands. */
@window('ui_game_base://uigamegoldscore', scoreLayout)
export class uigamegoldscore extends formOf(scoreLayout) {
  override reload(): void {
    this.root.removeChildren();
    this.endCall();
    this.placeAnnouncement();
  }

  /**
   * Sets where the next name appears: at a seat, lower by `below`, or in the middle of the screen if no seat is given.
   */
  protected placeAnnouncement(seat?: Seat, below = 0): void {
    const place =
      seat === undefined ? null : hub.uiManager.get_loaded_ui('UiGameMain')?.placeOf(mjTools.site_2_index(seat));
    // Hides the previous name. The light behind it stays only if the next name is shown in the middle, too.
    this.sign.node.active = false;
    this.words.text = '';
    if (place) this.dim.active = this.rays.active = false;
    for (const { node } of [this.sign, this.words]) {
      node.setPosition(place?.x ?? 0, place ? place.y - below : CENTER_Y);
    }
  }

  protected endCall(): void {
    trackLatest(this, 'name');
    this.dim.active = this.rays.active = this.sign.node.active = false;
    this.words.text = '';
  }

  /**
   * Announces the winning hands one after another. The player's own hand, or the only one, is announced in the middle
   * of the screen, all others and plain hands at their seats.
   */
  async showHuType({ extradata, players = [] }: WinNames): Promise<void> {
    const names = extradata.split(',').map((name) => name.trim());
    const areSeveral = names.filter(Boolean).length > 1;
    for (const [site, name] of names.entries()) {
      // A player who is checked may pay several others at once, but the check is announced only once.
      if (isCheckPayment(name) && names.indexOf(name) < site) continue;
      const payers = players.filter(({ real_score }) => real_score < 0);
      const sites = isCheckPayment(name) ? payers.map(({ user_id }) => mjTools.getUidToSiteInGame(user_id)) : [site];
      if (!name || isBareWin(name) || (isPlainName(name) && (await this.showNameAt(sites, name)))) continue;
      const isOwn = site === globalData.mySite;
      this.placeAnnouncement(areSeveral && !isOwn ? site : undefined);
      await this.announceName(name, isOwn);
    }
  }

  /** Briefly shows a name at these seats. Returns false if the table has no seats. */
  protected async showNameAt(sites: readonly Seat[], name: string): Promise<boolean> {
    const main = hub.uiManager.get_loaded_ui('UiGameMain');
    if (!main) return false;
    for (const site of sites) showSign(main.placeOf(mjTools.site_2_index(site)), winSignPicture(name)!, BRIEF_SECONDS);
    await this.wait(BRIEF_SECONDS);
    return true;
  }

  protected async announceName(name: string, isLarge: boolean, seconds = SIGN_TIME): Promise<void> {
    const isCurrent = trackLatest(this, 'name');
    const picture = await loadWinNamePicture(name);
    if (!isCurrent()) return;
    const node = picture ? this.sign.node : this.words.node;
    this.sign.node.active = !!picture;
    this.words.text = picture ? '' : name;
    this.sign.picture = picture;
    const reach = Math.max(0, MAX_REACH - (SMALL_SCALE * transformOf(node).width) / 2);
    node.x = Math.max(-reach, Math.min(reach, node.x));
    this.dim.active = this.rays.active = isLarge;
    stopTweens(node);
    node.setScale(isLarge ? 1.6 : 1);
    tween(node)
      .to(0.18, { scale: isLarge ? 1 : SMALL_SCALE }, { ease: 'cubicOut' })
      .start();
    if (isLarge) {
      stopTweens(this.rays);
      tween(this.rays).by(30, { angle: -360 }).forever().start();
      hub.AudioHelper.Self?.playClip(AudioName.eff_hu_liuguang);
    } else if (seconds > BRIEF_SECONDS) {
      hub.AudioHelper.Self?.playClip(AudioName.eff_out);
    }
    await this.wait(seconds);
  }

  /** Shows the sums, then closes the window unless it shows something newer by then. */
  async showScore(scores: HandScores, isCurrent = this.trackOpening()): Promise<void> {
    // The name might cover a balance that changes now. The name that belongs to a newer payment stays.
    if (isCurrent()) this.endCall();
    hub.AudioHelper.Self?.playClip(AudioName.eff_add_score);
    this.showAmounts(scores);
    const { players } = scores;
    this.scheduleOnce(() => {
      const balances = players.map(({ user_id: uid, cur_score = 0, real_score }) => ({
        uid,
        cur_score: cur_score + real_score,
      }));
      eventMananger.sendEvent(GmeventName.g_goldPiaofenEnd, balances);
    }, 0.2);
    await this.wait(SCORES_TIME);
    if (isCurrent()) this.hide();
  }

  protected showAmounts({ players }: HandScores): void {
    for (const player of players) if (player.real_score) this.floatScore(player);
  }

  /** Returns the note that follows a sum. */
  protected noteFor({ is_kick }: Player, score: number): string {
    return noteFor(score, is_kick);
  }

  /** Shows a player's sum and returns its node. If a player has several sums, each has a line of its own. */
  protected floatScore(player: Player, line = 0): Node | null {
    const { user_id, real_score, is_double = 0 } = player;
    const view: View = mjTools.site_2_index(mjTools.getUidToSiteInGame(user_id));
    // The player has already left the desk.
    if (!(view >= 0)) return null;
    const isGain = real_score > 0;
    const isDoubled = is_double > 0 && isGain;
    const score = isDoubled ? Math.round(real_score / 2) : real_score;
    const style = amountStyle(isGain, view);
    const { fontSize } = style;
    const addSum = (words: string, below: number, lineStyle: typeof style) => {
      const label = buildNode(text(words, lineStyle), 'score', this.root);
      const { width } = transformOf(label);
      // Friend rooms are played for points, also when a hand is replayed, so their sums have no coin.
      const coin = globalData.isAmongFriends() ? 0 : COIN_SCALE * lineStyle.fontSize;
      if (coin) buildNode(image(currencyIcon(), { at: [-(width + coin) / 2, 0], size: [coin, coin] }), 'coin', label);
      const [x, y] = amountPosition(this.node, view, width + coin);
      floatIn(label.setPosition(x + coin / 2, y + below));
      return label;
    };
    // Further lines of the player's own sums go up, away from their tiles.
    const height = (view === 0 ? 0.95 : -0.95) * fontSize;
    const sum = addSum(`${formatHandResult(score)}${this.noteFor(player, score)}`, line * height, style);
    if (!isDoubled) return sum;
    const smaller = { fontSize: 0.7 * fontSize, color: '#FCA6A6', colors: null, outlineWidth: 7 };
    addSum(`${formatHandResult(real_score - score)}(加倍)`, -0.95 * fontSize, { ...style, ...smaller });
    return sum;
  }
}

/** Style of a sum: golden for a gain, and larger for the player's own. */
export const amountStyle = (isGain: boolean, view: View) => ({
  fontSize: view === 0 ? 60 : 38,
  weight: 900 as const,
  colors: isGain ? GILDED.colors : null,
  color: '#DDE6FF',
  outline: isGain ? GILDED.outline : '#2A2F66',
  outlineWidth: 9,
});

/** Returns a note if the player is out of coins, or if the loss reaches or exceeds the room's payout cap. */
function noteFor(score: number, isBroke = 0): string {
  const cap = roomOf()?.cap;
  if (isBroke) return '(破产)';
  if (score >= 0 || !cap || -score < cap) return '';
  return -score === cap ? '(封顶)' : '(破封)';
}

export function floatIn(label: Node): void {
  const { x } = label;
  label.opacity = 0;
  label.x = x - 110;
  tween(label).to(0.15, { x, opacity: 255 }, { ease: 'cubicOut' }).start();
}
