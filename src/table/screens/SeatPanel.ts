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
import { type FieldsOf, fieldsOf, make } from '../../ui/kit/layout.ts';
import { loadPicture } from '../../ui/util/Util_UI.ts';
import type { SeatMarks } from '../client/mjDataBase.ts';
import { amount, currencyIcon } from '../coins/amounts.ts';
import { openCard } from '../players/openCard.ts';
import type { Seat, View } from '../protocol/seats.ts';
import { AtSeat, seatPlace } from './SeatPlace.ts';
import { bringSign, callDouble, endRoll, knockOut, passTitle, rollCoins } from './seatEffects.ts';
import { seatLayout, UNKNOWN_FACE } from './seatLayout.ts';
import { showVip } from './showVip.ts';

function showMark(sprite: Sprite, name: string | undefined): void {
  sprite.node.active = !!name;
  if (name) sprite.picture = pictureAt(name.includes('://') ? name : `art://tiles/mark-${name}`);
}

/** Until the player of the story takes over, its host sits in his place. */
function isHost({ uid }: DeskPlayer): boolean {
  const { isCanju, canjuStartCallBack } = hub.storyGuideHelper;
  return uid === globalData.myUid && isCanju && !!canjuStartCallBack;
}

/** On the drawing of a badge. */
const COUNT = {
  at: [11, -10],
  fontSize: 19,
  weight: 900,
  color: '#ffffff',
  outline: '#7C0F18',
  outlineWidth: 5,
} as const;

const MEDALS = ['gold', 'silver', 'bronze'];

/** With the divine beasts a treasure grows, and nobody's purse; a first lesson is only play. */
const hasPurse = (): boolean => globalData.entergame?.play_type !== PlayType.DIVINE_BEASTS && !globalData.isguide;

/** The panel of one place at the table. */
export class SeatPanel {
  readonly node: Node;
  private readonly parts: FieldsOf<ReturnType<typeof seatLayout>>;
  private shownHead = '';
  private marks: SeatMarks = {};
  private uid = 0;
  /** The balance that is shown. */
  private coins = 0;

  constructor(parent: Node, view: View) {
    const layout = seatLayout(seatPlace(view));
    this.node = make(layout, `seat${view}`, parent);
    this.node.addComponent(AtSeat, { view });
    this.parts = fieldsOf(this.node, layout);
    this.node.active = false;
    this.node.addComponent(Button);
    // The menu closes above it: a second tap on what was in there is not for the player.
    UIEventListener.Get(this.node, true, true).Click(() => {
      openCard(this.uid, view);
      const player = globalData.deskPlayers.find(({ uid }) => uid === this.uid);
      if (player) this.refreshHead(player);
    });
  }

  /** The middle of the player's picture, seen from the middle of the screen. */
  get head(): readonly [x: number, y: number] {
    const { x, y } = this.parts.head.node.worldPosition;
    return [x, y];
  }

  get fansCard(): Sprite {
    return this.parts.fansCard;
  }

  /** An empty place shows nothing. */
  show(player: DeskPlayer | undefined): void {
    this.node.active = !!player?.uid;
    if (!player?.uid) return;
    const { lb_name, purse, lb_coins, coin } = this.parts;
    const { name } = hub.userManager.getLocalUserData(player.uid);
    if (player.uid !== this.uid) {
      this.forgetHead();
      this.showMarks({}, -1);
      this.set('offline', false);
    }
    this.uid = player.uid;
    lb_name.text = player.nick || name || '';
    endRoll(this.node, lb_coins);
    purse.active = hasPurse();
    this.coins = player.score;
    lb_coins.text = amount(player.score);
    coin.node.active = true;
    coin.picture = pictureAt(currencyIcon());
    if (!globalData.isForCoins()) this.showPoints(player.score);
    this.showRank();
    this.refreshHead(player);
    void globalData.setUserHeadframe(hub.userManager.getLocalUserData(player.uid).head_frame, this.parts.frame);
  }

  /** The others see by which title he goes. */
  introduce(): void {
    const { title } = hub.userManager.getLocalUserData(this.uid);
    if (this.node.active) passTitle(this.node, this.parts.head.node, title);
  }

  /** What he is to the house: his VIP level, or in tournaments that he is a streamer. */
  private showRank(): void {
    const { sprVip, anchor } = this.parts;
    const inMatch = globalData.matchID > 0;
    anchor.active = inMatch && hub.userManager.getLocalUserData(this.uid).is_anchor === 1;
    if (inMatch || globalData.isAmongFriends()) sprVip.node.active = false;
    else showVip(sprVip, this.uid);
  }

  showCoins(score: number): void {
    if (hasPurse()) rollCoins(this.node, this.parts.lb_coins, this.coins, score);
    this.coins = score;
  }

  /** Out of coins; false when he has some again. */
  showBroke(isBroke: boolean): void {
    const { grayImg } = this.parts;
    if (isBroke) knockOut(this.node, grayImg);
    else grayImg.active = false;
    this.showGlow();
  }

  /** Nobody has to beware of who is out of the hand. */
  private showGlow(): void {
    const { glow, grayImg } = this.parts;
    glow.active = !!this.marks.glows && !grayImg.active;
  }

  /** Points of tournaments and friends rooms are shown as they are. */
  showPoints(score: number): void {
    this.parts.coin.node.active = false;
    this.parts.lb_coins.text = String(score);
  }

  /** The medal of a place in the tournament's table stands beside the points, where coins have their picture. */
  showPlace(place: number): void {
    const medal = MEDALS[place - 1];
    const { coin } = this.parts;
    coin.node.active = !!medal;
    if (medal) coin.picture = pictureAt(`art://item-medal-${medal}`);
  }

  /** Until his own picture has come, nobody wears the face of who sat here before. */
  private forgetHead(): void {
    this.shownHead = '';
    this.parts.head.picture = pictureAt(UNKNOWN_FACE);
  }

  refreshHead(player: DeskPlayer): void {
    void this.showHead(isHost(player) ? AppConfig.VADIDUVU_RUL : (player.head ?? ''));
  }

  private async showHead(address: string): Promise<void> {
    if (!address || address === this.shownHead) return;
    this.shownHead = address;
    const { head } = this.parts;
    const picture = await loadPicture(address, head.node);
    if (!head.isValid || address !== this.shownHead) return;
    if (picture) head.picture = picture;
    // The next time it may come.
    else this.shownHead = '';
  }

  /** Marks that belong to one hand. */
  clear(): void {
    const { light, flgzhuang, delegate, double, grayImg } = this.parts;
    for (const mark of [light, flgzhuang, delegate, double, grayImg]) mark.active = false;
    this.showMarks({}, -1);
    this.showTime('');
  }

  /** What the running hand says of the player at that seat; a badge that is new, or changes its colour, jumps out. */
  showMarks(marks: SeatMarks, site: Seat): void {
    const before = this.marks;
    if (JSON.stringify(marks) === JSON.stringify(before)) return;
    this.marks = marks;
    showMark(this.parts.sign, marks.sign);
    showMark(this.parts.won, marks.won);
    this.showGlow();
    this.node.opacity = marks.isOut ? 110 : 255;
    const row = this.parts.badges;
    row.removeChildren();
    for (const { words, art, count, color = 'red', opens } of marks.badges ?? []) {
      const node = make(art ? image(`art://${art}`, { size: [34, 34] }) : badge(words, color), words, row);
      if (count) make(text(String(count), COUNT), 'count', node);
      if (opens) UIEventListener.Get(node).Click(() => hub.uiManager.getUiFrm(opens, (form) => form.show(site)));
      if (before.badges?.some((other) => other.words === words && (other.color ?? 'red') === color)) continue;
      node.setScale(1.5);
      tween(node).to(0.25, { scale: 1 }, { ease: 'backOut' }).start();
    }
  }

  /** Who is away is nobody's business in a tournament. */
  set(mark: 'light' | 'flgzhuang' | 'delegate' | 'offline' | 'double', on: boolean): void {
    const isHidden = globalData.matchID > 0 && (mark === 'delegate' || mark === 'offline');
    this.parts[mark].active = on && !isHidden;
  }

  /** With a place it is called out there first. */
  showUserDouble(on: boolean, place?: Node): void {
    this.set('double', on);
    if (on && place) callDouble(place, this.parts.double);
  }

  bringSign(place: Node): void {
    bringSign(place, this.parts.sign.node);
  }

  showTime(words: string): void {
    this.parts.Timeleft.text = words;
  }
}
