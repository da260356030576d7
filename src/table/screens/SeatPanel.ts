import { AppConfig } from '../../core/config/AppConfig.ts';
import { PlayType } from '../../core/constants/PlayType.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { DeskPlayer } from '../../core/state/tableRecords.ts';
import { pictureAt } from '../../engine/assets/pictures.ts';
import type { Node } from '../../engine/Node.ts';
import { trackLatest } from '../../engine/trackLatest.ts';
import { tween } from '../../engine/tween.ts';
import { Button } from '../../engine/widgets/Button.ts';
import { usualScales } from '../../engine/widgets/Layout.ts';
import type { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';
import { roundPortrait } from '../../services/player/showPlayer.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { image, text } from '../../ui/kit/elements/basic.ts';
import { badge } from '../../ui/kit/elements/marks.ts';
import { buildNode, type FieldsOf, fieldsOf } from '../../ui/kit/layout.ts';
import { loadPicture } from '../../ui/util/Util_UI.ts';
import type { Badge, SeatMarks } from '../client/mjDataBase.ts';
import { formatAmount, tableCurrency } from '../coins/amounts.ts';
import { openProfile } from '../players/playerProfile.ts';
import type { Seat, View } from '../protocol/seats.ts';
import { AtSeat, seatPlace } from './SeatPlace.ts';
import { announceDouble, moveSignToPanel, rollCoins, showKnockOut, slideTitle, stopCoinRoll } from './seatEffects.ts';
import { seatLayout, UNKNOWN_FACE } from './seatLayout.ts';
import { showVip } from './showVip.ts';

/** Shows a mark by its name or by the full address of its picture. Without a name, the mark is hidden. */
function showMark(sprite: Sprite, name: string | undefined): void {
  sprite.node.active = !!name;
  if (!name) return;
  const isAddress = name.includes('://');
  sprite.picture = pictureAt(isAddress ? name : `art://tiles/mark-${name}`);
}

/**
 * In the story for new players, a character plays from the player's seat at first. Returns true while this character's
 * portrait has to be shown there.
 */
function isStoryHost({ uid }: DeskPlayer): boolean {
  const { isCanju: isStoryHand, canjuStartCallBack: onPlayerTakesOver } = hub.storyGuideHelper;
  return uid === globalData.myUid && isStoryHand && !!onPlayerTakesOver;
}

/** Text style for the number on a badge that has a picture. */
const COUNT_STYLE = {
  at: [11, -10],
  fontSize: 19,
  weight: 900,
  color: '#ffffff',
  outline: '#7C0F18',
  outlineWidth: 5,
} as const;

const MEDALS = ['gold', 'silver', 'bronze'];

/** Opacity of the panel of a player who no longer takes part in the hand. */
const OUT_OPACITY = 110;

const badgeColor = ({ color = 'red' }: Badge) => color;

function looksTheSame(badge: Badge, other: Badge): boolean {
  return badge.words === other.words && badgeColor(badge) === badgeColor(other);
}

function popOut(badgeNode: Node): void {
  // The other badges stay in their places meanwhile.
  usualScales.set(badgeNode, { scaleX: 1, scaleY: 1 });
  badgeNode.setScale(1.5);
  tween(badgeNode).to(0.25, { scale: 1 }, { ease: 'backOut' }).start();
}

/**
 * Whether panels show a balance. They don't in divine beast rooms (bonus rooms whose coins are claimed later), and in a
 * first lesson, which is only practice.
 */
const hasBalance = (): boolean => globalData.entergame?.play_type !== PlayType.DIVINE_BEASTS && !globalData.isguide;

/** Panel of one seat at the table. */
export class SeatPanel {
  readonly node: Node;
  private readonly parts: FieldsOf<typeof seatLayout>;
  private shownHead = '';
  private marks: SeatMarks = {};
  private uid = 0;
  /** The player's balance as the panel currently shows it. */
  private shownBalance = 0;

  constructor(parent: Node, view: View) {
    const layout = seatLayout(seatPlace(view));
    this.node = buildNode(layout, `seat${view}`, parent);
    this.node.addComponent(AtSeat, { view });
    this.parts = fieldsOf(this.node, layout);
    this.node.active = false;
    this.node.addComponent(Button);
    // If the player double-taps in the menu, the first tap closes the menu. The second tap would then hit this panel,
    // so it is ignored.
    UIEventListener.withSharedCooldown(this.node).Click(() => {
      openProfile(this.uid, view);
      this.retryPortrait();
    });
  }

  /** Loads the portrait again if that has failed before. */
  private retryPortrait(): void {
    const player = globalData.deskPlayers.find(({ uid }) => uid === this.uid);
    if (player) this.refreshHead(player);
  }

  /** Center of the player's portrait, relative to the center of the screen. */
  get headPosition(): readonly [x: number, y: number] {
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

    if (player.uid !== this.uid) this.removePreviousPlayer();
    this.uid = player.uid;

    const { head_frame } = hub.userManager.getLocalUserData(player.uid);
    this.showName(player);
    this.showBalance(player.score);
    this.showVipOrStreamer();
    this.refreshHead(player);
    void globalData.setUserHeadframe(head_frame, this.parts.frame);
  }

  showName({ uid, nick }: DeskPlayer): void {
    this.parts.lb_name.text = nick || hub.userManager.getLocalUserData(uid).name || '';
  }

  private removePreviousPlayer(): void {
    this.resetHead();
    this.removeSeatMarks();
    this.setMark('offline', false);
  }

  /** Shows a player's balance at once, without the animation for a change. */
  private showBalance(balance: number): void {
    const { purse, lb_coins, coin } = this.parts;
    stopCoinRoll(this.node, lb_coins);
    this.shownBalance = balance;
    purse.active = hasBalance();

    if (!globalData.isForCoins()) {
      this.showPoints(balance);
      return;
    }

    lb_coins.text = formatAmount(balance);
    coin.node.active = true;
    coin.picture = pictureAt(tableCurrency().icon);
  }

  /** Shows the player's title over their portrait for a moment. */
  showTitle(): void {
    const { title } = hub.userManager.getLocalUserData(this.uid);
    if (this.node.active) slideTitle(this.node, this.parts.head.node, title);
  }

  /**
   * Shows the player's VIP level. In tournaments, shows only whether they are a streamer, and in friend rooms, shows
   * neither.
   */
  private showVipOrStreamer(): void {
    const { sprVip: vipBadge, anchor: streamerBadge } = this.parts;
    const isTournament = globalData.matchID > 0;
    const isStreamer = hub.userManager.getLocalUserData(this.uid).is_anchor === 1;
    streamerBadge.active = isTournament && isStreamer;

    const hidesVip = isTournament || globalData.isAmongFriends();
    if (hidesVip) vipBadge.node.active = false;
    else showVip(vipBadge, this.uid);
  }

  rollBalanceTo(balance: number): void {
    if (hasBalance()) rollCoins(this.node, this.parts.lb_coins, this.shownBalance, balance);
    this.shownBalance = balance;
  }

  /** Marks the player as out of coins; `isBroke` is false once they have some again. */
  showBroke(isBroke: boolean, isAnimated = true): void {
    const { grayImg } = this.parts;
    if (isBroke) showKnockOut(this.node, grayImg, isAnimated);
    else grayImg.active = false;
    this.updateGlow();
  }

  /** Updates the warning glow around the panel. A player who is out of the hand needs none. */
  private updateGlow(): void {
    const { glow, grayImg } = this.parts;
    glow.active = !!this.marks.glows && !grayImg.active;
  }

  /** Points in tournaments and friend rooms are shown unabbreviated and without the coin. */
  showPoints(score: number): void {
    this.parts.coin.node.active = false;
    this.parts.lb_coins.text = String(score);
  }

  /** In tournaments, a medal for the player's rank at the table takes the place of the coin. */
  showRankMedal(rank: number): void {
    const medal = MEDALS[rank - 1];
    const { coin } = this.parts;
    coin.node.active = !!medal;
    if (medal) coin.picture = pictureAt(`art://item-medal-${medal}`);
  }

  /** Shows a neutral face until the new player's portrait has loaded, instead of the previous player's. */
  private resetHead(): void {
    // A portrait that is still loading belongs to the previous player.
    trackLatest(this.parts.head);
    this.shownHead = '';
    this.parts.head.picture = pictureAt(UNKNOWN_FACE);
  }

  refreshHead(player: DeskPlayer): void {
    const { VADIDUVU_RUL: hostPortrait } = AppConfig;
    if (isStoryHost(player)) {
      void this.showHead(hostPortrait);
      return;
    }

    // When the player takes over from the story's host, her portrait disappears even if the player has none.
    if (this.shownHead === hostPortrait) this.resetHead();
    void this.showHead(player.head ?? '');
  }

  private async showHead(address: string): Promise<void> {
    if (!address || address === this.shownHead) return;

    this.shownHead = address;
    const { head } = this.parts;
    const isCurrent = trackLatest(head);
    const picture = await loadPicture(address, head.node);
    if (!isCurrent()) return;

    if (picture) head.picture = roundPortrait(picture);
    // Forgets the portrait that has failed to load, so that it is requested again next time.
    else this.shownHead = '';
  }

  /** Removes all marks that only apply to one hand, such as the mark of the banker. */
  removeHandMarks(): void {
    const { light, flgzhuang, delegate, double, grayImg } = this.parts;
    for (const mark of [light, flgzhuang, delegate, double, grayImg]) mark.active = false;
    this.removeSeatMarks();
    this.showTime('');
  }

  private removeSeatMarks(): void {
    const noSeat = -1;
    this.showMarks({}, noSeat);
  }

  /** Shows the seat's marks for the current hand. Badges that are new or have changed their color pop out. */
  showMarks(marks: SeatMarks, site: Seat): void {
    const oldMarks = this.marks;
    const isUnchanged = JSON.stringify(marks) === JSON.stringify(oldMarks);
    if (isUnchanged) return;

    this.marks = marks;
    showMark(this.parts.sign, marks.sign);
    showMark(this.parts.won, marks.won);
    this.updateGlow();
    this.node.opacity = marks.isOut ? OUT_OPACITY : 255;

    this.parts.badges.removeChildren();
    for (const newBadge of marks.badges ?? []) {
      const badgeNode = this.addBadge(newBadge, site);
      const wasShown = oldMarks.badges?.some((oldBadge) => looksTheSame(oldBadge, newBadge));
      if (!wasShown) popOut(badgeNode);
    }
  }

  /** Adds a badge to the panel: a picture, which may have a number, or else a text. */
  private addBadge(seatBadge: Badge, site: Seat): Node {
    const { words, art, count, opens: windowName } = seatBadge;
    const look = art ? image(`art://${art}`, { size: [34, 34] }) : badge(words, badgeColor(seatBadge));
    const node = buildNode(look, words, this.parts.badges);
    if (count) buildNode(text(String(count), COUNT_STYLE), 'count', node);

    if (windowName) UIEventListener.Get(node).Click(() => showForm(windowName, site));

    return node;
  }

  /** Shows or hides a mark. In tournaments, players can't see who is offline or on auto-play. */
  setMark(mark: 'light' | 'flgzhuang' | 'delegate' | 'offline' | 'double', on: boolean): void {
    const isTournament = globalData.matchID > 0;
    const isSecret = isTournament && (mark === 'delegate' || mark === 'offline');
    this.parts[mark].active = on && !isSecret;
  }

  /**
   * Marks the player's stake as doubled or not. If `announcementNode` is given, the doubling is announced there first.
   */
  showUserDouble(isDoubled: boolean, announcementNode?: Node): void {
    this.setMark('double', isDoubled);
    if (isDoubled && announcementNode) announceDouble(announcementNode, this.parts.double);
  }

  /**
   * Moves the sign for what the player has declared or given up, such as a suit, from `announcementNode` to its
   * position on the panel.
   */
  flySignFrom(announcementNode: Node): void {
    moveSignToPanel(announcementNode, this.parts.sign.node);
  }

  showTime(words: string): void {
    this.parts.Timeleft.text = words;
  }
}
