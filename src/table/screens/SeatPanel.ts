import { AppConfig } from '../../core/config/AppConfig.ts';
import { PlayType } from '../../core/constants/PlayType.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { DeskPlayer } from '../../core/state/tableRecords.ts';
import { pictureAt } from '../../engine/assets/pictures.ts';
import type { Node } from '../../engine/Node.ts';
import { tween } from '../../engine/tween.ts';
import { Button } from '../../engine/widgets/Button.ts';
import type { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { image, text } from '../../ui/kit/elements/basic.ts';
import { badge } from '../../ui/kit/elements/rewards.ts';
import { buildNode, type FieldsOf, fieldsOf } from '../../ui/kit/layout.ts';
import { loadPicture } from '../../ui/util/Util_UI.ts';
import type { SeatMarks } from '../client/mjDataBase.ts';
import { currencyIcon, formatAmount } from '../coins/amounts.ts';
import { openProfile } from '../players/openCard.ts';
import type { Seat, View } from '../protocol/seats.ts';
import { AtSeat, seatPlace } from './SeatPlace.ts';
import { announceDouble, moveSignToPanel, rollCoins, showKnockOut, slideTitle, stopCoinRoll } from './seatEffects.ts';
import { seatLayout, UNKNOWN_FACE } from './seatLayout.ts';
import { showVip } from './showVip.ts';

function showMark(sprite: Sprite, name: string | undefined): void {
  sprite.node.active = !!name;
  if (name) sprite.picture = pictureAt(name.includes('://') ? name : `art://tiles/mark-${name}`);
}

/** Until the player takes over the story's hand, the story's host sits in their seat. */
function isStoryHost({ uid }: DeskPlayer): boolean {
  const { isCanju, canjuStartCallBack } = hub.storyGuideHelper;
  return uid === globalData.myUid && isCanju && !!canjuStartCallBack;
}

/** Count shown on a badge's picture. */
const COUNT_STYLE = {
  at: [11, -10],
  fontSize: 19,
  weight: 900,
  color: '#ffffff',
  outline: '#7C0F18',
  outlineWidth: 5,
} as const;

const MEDALS = ['gold', 'silver', 'bronze'];

/**
 * Returns false where players have no balance: at tables of the divine beasts, where they raise a treasure, and in a
 * first lesson, which is only practice.
 */
const hasBalance = (): boolean => globalData.entergame?.play_type !== PlayType.DIVINE_BEASTS && !globalData.isguide;

/** Panel of one seat at the table. */
export class SeatPanel {
  readonly node: Node;
  private readonly parts: FieldsOf<ReturnType<typeof seatLayout>>;
  private shownHead = '';
  private marks: SeatMarks = {};
  private uid = 0;
  /** The balance currently shown. */
  private coins = 0;

  constructor(parent: Node, view: View) {
    const layout = seatLayout(seatPlace(view));
    this.node = buildNode(layout, `seat${view}`, parent);
    this.node.addComponent(AtSeat, { view });
    this.parts = fieldsOf(this.node, layout);
    this.node.active = false;
    this.node.addComponent(Button);
    // Ignores the second tap of a double tap in the menu, which closes above this panel.
    UIEventListener.Get(this.node, true, true).Click(() => {
      openProfile(this.uid, view);
      const player = globalData.deskPlayers.find(({ uid }) => uid === this.uid);
      if (player) this.refreshHead(player);
    });
  }

  /** Centre of the player's portrait, relative to the centre of the screen. */
  get head(): readonly [x: number, y: number] {
    const { x, y } = this.parts.head.node.worldPosition;
    return [x, y];
  }

  get fansCard(): Sprite {
    return this.parts.fansCard;
  }

  /** Shows the player, or hides the panel if the seat is empty. */
  show(player: DeskPlayer | undefined): void {
    this.node.active = !!player?.uid;
    if (!player?.uid) return;
    const { lb_name, purse, lb_coins, coin } = this.parts;
    const { name } = hub.userManager.getLocalUserData(player.uid);
    if (player.uid !== this.uid) {
      this.resetHead();
      this.showMarks({}, -1);
      this.set('offline', false);
    }
    this.uid = player.uid;
    lb_name.text = player.nick || name || '';
    stopCoinRoll(this.node, lb_coins);
    purse.active = hasBalance();
    this.coins = player.score;
    lb_coins.text = formatAmount(player.score);
    coin.node.active = true;
    coin.picture = pictureAt(currencyIcon());
    if (!globalData.isForCoins()) this.showPoints(player.score);
    this.showRank();
    this.refreshHead(player);
    void globalData.setUserHeadframe(hub.userManager.getLocalUserData(player.uid).head_frame, this.parts.frame);
  }

  /** Shows the player's title to everybody at the table. */
  showTitle(): void {
    const { title } = hub.userManager.getLocalUserData(this.uid);
    if (this.node.active) slideTitle(this.node, this.parts.head.node, title);
  }

  /** Shows the player's VIP level; in tournaments, only whether they are a streamer. */
  private showRank(): void {
    const { sprVip, anchor } = this.parts;
    const isTournament = globalData.matchID > 0;
    anchor.active = isTournament && hub.userManager.getLocalUserData(this.uid).is_anchor === 1;
    if (isTournament || globalData.isAmongFriends()) sprVip.node.active = false;
    else showVip(sprVip, this.uid);
  }

  showCoins(score: number): void {
    if (hasBalance()) rollCoins(this.node, this.parts.lb_coins, this.coins, score);
    this.coins = score;
  }

  /** Marks the player as out of coins; `isBroke` is false once they have some again. */
  showBroke(isBroke: boolean): void {
    const { grayImg } = this.parts;
    if (isBroke) showKnockOut(this.node, grayImg);
    else grayImg.active = false;
    this.showGlow();
  }

  /** The warning glow isn't needed for a player who is out of the hand. */
  private showGlow(): void {
    const { glow, grayImg } = this.parts;
    glow.active = !!this.marks.glows && !grayImg.active;
  }

  /** Points in tournaments and friend rooms are shown unabbreviated and without the coin. */
  showPoints(score: number): void {
    this.parts.coin.node.active = false;
    this.parts.lb_coins.text = String(score);
  }

  /** In tournaments, a medal for the player's rank at the table takes the place of the coin. */
  showRankMedal(place: number): void {
    const medal = MEDALS[place - 1];
    const { coin } = this.parts;
    coin.node.active = !!medal;
    if (medal) coin.picture = pictureAt(`art://item-medal-${medal}`);
  }

  /** Shows a neutral face until the new player's portrait has loaded, instead of the previous player's. */
  private resetHead(): void {
    this.shownHead = '';
    this.parts.head.picture = pictureAt(UNKNOWN_FACE);
  }

  refreshHead(player: DeskPlayer): void {
    void this.showHead(isStoryHost(player) ? AppConfig.VADIDUVU_RUL : (player.head ?? ''));
  }

  private async showHead(address: string): Promise<void> {
    if (!address || address === this.shownHead) return;
    this.shownHead = address;
    const { head } = this.parts;
    const picture = await loadPicture(address, head.node);
    if (!head.isValid || address !== this.shownHead) return;
    if (picture) head.picture = picture;
    // Allows another attempt next time.
    else this.shownHead = '';
  }

  /** Removes the marks of the last hand. */
  clear(): void {
    const { light, flgzhuang, delegate, double, grayImg } = this.parts;
    for (const mark of [light, flgzhuang, delegate, double, grayImg]) mark.active = false;
    this.showMarks({}, -1);
    this.showTime('');
  }

  /** Shows the seat's marks for the current hand. Badges that are new or have changed colour pop out. */
  showMarks(marks: SeatMarks, site: Seat): void {
    const oldMarks = this.marks;
    if (JSON.stringify(marks) === JSON.stringify(oldMarks)) return;
    this.marks = marks;
    showMark(this.parts.sign, marks.sign);
    showMark(this.parts.won, marks.won);
    this.showGlow();
    this.node.opacity = marks.isOut ? 110 : 255;
    const row = this.parts.badges;
    row.removeChildren();
    for (const { words, art, count, color = 'red', opens } of marks.badges ?? []) {
      const node = buildNode(art ? image(`art://${art}`, { size: [34, 34] }) : badge(words, color), words, row);
      if (count) buildNode(text(String(count), COUNT_STYLE), 'count', node);
      if (opens) UIEventListener.Get(node).Click(() => hub.uiManager.getUiFrm(opens, (form) => form.show(site)));
      if (oldMarks.badges?.some((other) => other.words === words && (other.color ?? 'red') === color)) continue;
      node.setScale(1.5);
      tween(node).to(0.25, { scale: 1 }, { ease: 'backOut' }).start();
    }
  }

  /** Shows or hides a mark. In tournaments, players can't see who is offline or on auto-play. */
  set(mark: 'light' | 'flgzhuang' | 'delegate' | 'offline' | 'double', on: boolean): void {
    const isHidden = globalData.matchID > 0 && (mark === 'delegate' || mark === 'offline');
    this.parts[mark].active = on && !isHidden;
  }

  /** If `place` is given, the doubling is first announced there. */
  showUserDouble(on: boolean, place?: Node): void {
    this.set('double', on);
    if (on && place) announceDouble(place, this.parts.double);
  }

  bringSign(place: Node): void {
    moveSignToPanel(place, this.parts.sign.node);
  }

  showTime(words: string): void {
    this.parts.Timeleft.text = words;
  }
}
