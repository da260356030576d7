import { SCENE_TYPE } from '../../../core/constants/SCENE_TYPE.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { successOrShowFailure } from '../../../core/tools/replies.ts';
import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import type { Node } from '../../../engine/Node.ts';
import { stopTweens, type Tween, tween } from '../../../engine/tween.ts';
import { hub } from '../../../hub.ts';
import { SPENDING_TIMEOUT } from '../../../net/spending.ts';
import type { ActBtnData, ActivityWindow } from '../../../services/activity/activityTypes.ts';
import type { Envelope } from '../../../services/activity/buttonLook.ts';
import { readJsonText } from '../../../services/shared/jsonText.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { buildNode, fieldsOf } from '../../../ui/kit/layout.ts';
import { playSound } from '../sounds.ts';
import { arrangeGifts, bestInMiddle, type Gift, giftsOf } from './gifts.ts';
import { envelopeCard, envelopesLayout } from './layout.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiActGameHongbao: UiActGameHongbao;
  }
}

/**
 * Positions of the three cards in the red envelope game. They are shuffled, and the chosen one is turned over, at the
 * middle position.
 */
const CARD_POSITIONS = [
  { x: -258, y: -37, angle: 5 },
  { x: 0, y: -22, angle: 0 },
  { x: 258, y: -37, angle: -5 },
] as const;
const MIDDLE_POSITION = CARD_POSITIONS[1];
/** Scale of the cards that the player hasn't chosen in the red envelope game. */
const UNCHOSEN_SCALE = 0.85;

type Side = 'face' | 'back';

/** Window in which a player wins a prize by turning over one of three cards, after some hands in a coin room. */
@window('ui_game_base://UiActGameHongbao', envelopesLayout)
export class UiActGameHongbao extends formOf(envelopesLayout) implements ActivityWindow {
  /**
   * When a new hand starts, open activity windows are found by this field and closed. It stays false here, because
   * `true` counts as a purchase, after which no further activities open.
   */
  isGotReward = false;
  onHideCallBack: (() => void) | null = null;
  private entry!: Pick<ActBtnData, 'act_id'>;
  private cards: ReturnType<typeof cardPartsOf>[] = [];
  private gifts: Gift[] = [];
  private isClaiming = false;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    this.cards = CARD_POSITIONS.map((_, index) => cardPartsOf(buildNode(envelopeCard, `${index}`, this.content)));
    for (const [index, { node }] of this.cards.entries()) {
      UIEventListener.Get(node).Click(() => void this.chooseCard(index));
    }

    for (const button of [this.confirmBtn, this.btnClose]) {
      UIEventListener.Get(button).Click(() => this.hide(true), AudioName.btnclose);
    }
  }

  override reload(entry: Pick<ActBtnData, 'act_id'>): void {
    this.entry = entry;
    this.isClaiming = false;
    for (const part of [this.ani.node, this.confirmBtn, this.title2, this.title1]) part.active = false;
    for (const part of [this.tips.node, this.btnClose, this.block]) part.active = true;
    this.tips.text = '';

    // The cards show their backs until the prizes have been loaded.
    for (const [index, { node }] of this.cards.entries()) {
      const { x, y, angle } = CARD_POSITIONS[index]!;
      stopTweens(node);
      node.setPosition(x, y);
      node.angle = angle;
      node.setScale(1);
      this.showSide(index, 'back');
    }

    void this.loadCards();
  }

  /** Loads the cards again, for example after a reconnect, because the player may already have turned one over. */
  override renew(): void {
    if (this.isClaiming || !this.tips.node.active) return;
    updateHandCounts(this.room);
    void this.loadCards();
  }

  override onPlayHideEnd(): void {
    const { onHideCallBack: onHidden } = this;
    this.onHideCallBack = null;
    onHidden?.();
  }

  private get room(): string {
    return String(globalData.goldSiteID);
  }

  private async loadCards(): Promise<void> {
    const isCurrent = this.trackOpening('cards');
    const detail = await hub.activityService.getActiveDetail(this.entry.act_id, { room_id: this.room });
    const activity = readJsonText<Envelope>(detail?.act_data);
    // Each entry of the list has the prizes for three cards, and `step` is the index of the next entry.
    const nextPrizes = activity?.reward_list?.[activity.step ?? 0];
    const gifts = nextPrizes?.gifts;
    if (!isCurrent() || !gifts) return;

    this.gifts = giftsOf(gifts);
    this.showFaces(bestInMiddle(this.gifts));
    this.layOutCards(activity!.remain_count ?? 0);
  }

  /**
   * Lays out the cards. If the player may choose one now, the cards are shuffled. If they have to play more hands
   * first, the cards stay face up.
   */
  private layOutCards(handsLeft: number): void {
    const mayChoose = handsLeft === 0;
    this.block.active = true;

    for (const [index, { node }] of this.cards.entries()) {
      stopTweens(node);
      node.setScale(1);
      this.showSide(index, 'face');
      if (mayChoose) this.shuffleCard(index);
      else this.spreadCard(index);
    }

    this.title1.active = !mayChoose;
    this.title2.active = mayChoose;
    this.tips.text = mayChoose ? '点击红包即可翻牌' : `再玩${handsLeft}局可翻牌`;
  }

  // ---- the cards

  private showFaces(gifts: readonly Gift[]): void {
    for (const [index, { icon, itemnum, surperReward }] of this.cards.entries()) {
      const gift = gifts[index]!;
      itemnum.text = gift.name;
      surperReward.active = gift.isSuper;
      void hub.util_ui.setStatic(icon, { url: gift.icon });
    }
  }

  /** Shows one side of a card. The prize is on its face. */
  private showSide(index: number, side: Side): void {
    const { main: face, back } = this.cards[index]!;
    face.active = side === 'face';
    back.active = side === 'back';
  }

  /** Returns an animation that moves a card from the middle to its place. */
  private dealCard(index: number): Tween<Node> {
    const { node } = this.cards[index]!;
    const place = CARD_POSITIONS[index]!;
    node.setPosition(MIDDLE_POSITION.x, MIDDLE_POSITION.y).angle = place.angle;
    return tween(node).to(0.2, place);
  }

  private spreadCard(index: number): void {
    this.dealCard(index)
      .delay(0.2)
      .call(() => this.finishDealing(index))
      .start();
  }

  /** Shows a card's prize for a moment, then turns the card over and shuffles it with the others. */
  private shuffleCard(index: number): void {
    const animation = this.dealCard(index);

    // Shows the prize, then gathers the cards in the middle and turns them over.
    animation.delay(1).to(0.1, { ...MIDDLE_POSITION, scale: 1 });
    this.addFlip(animation, index, 'back');

    // All cards move together, so only the first one starts the shuffling.
    if (index === 0) animation.call(() => this.stretchCards());

    animation
      .delay(0.75)
      .to(0.1, CARD_POSITIONS[index]!)
      .call(() => this.finishDealing(index))
      .start();
  }

  /** Stretches the whole pile for a moment, which stands for the shuffling. */
  private stretchCards(): void {
    playSound('flip');
    const animation = tween(this.content);
    for (const scaleX of [1.1, 0.9, 1]) animation.to(0.1, { scaleX });
    animation.start();
  }

  /** Lets the animation turn a card over, so that it shows `side`. At the end, the card has the size `endScale`. */
  private addFlip(
    animation: Tween<Node>,
    index: number,
    side: Side,
    endScale: { scaleX: number; scaleY?: number } = { scaleX: 1 },
  ): Tween<Node> {
    return animation
      .to(0.1, { scaleX: 0 })
      .call(() => this.showSide(index, side))
      .to(0.1, endScale);
  }

  private finishDealing(index: number): void {
    this.block.active = false;
    this.floatCard(index);
  }

  private floatCard(index: number): void {
    tween(this.cards[index]!.node).by(2, { y: -6 }).by(2, { y: 6 }).forever().start();
  }

  // ---- the choice

  async chooseCard(index: number): Promise<void> {
    if (this.isClaiming) return;

    this.isClaiming = true;
    const { room } = this;
    const isCurrent = this.trackOpening();

    // Removes the number of hands that are left from the start button.
    eventMananger.sendEvent(EventName.on_game_hongbao_change);

    const reply = await requestPrize(this.entry.act_id, room);
    if (reply) updateHandCounts(room);
    if (!isCurrent()) return;

    this.isClaiming = false;
    const wonPrize = successOrShowFailure(reply)?.reward?.[0];
    if (wonPrize) this.reveal(index, wonPrize);
    else void this.loadCards();
  }

  /** Turns over the chosen card, which shows the prize, and then the others. */
  private reveal(chosenIndex: number, wonPrize: Prop): void {
    this.btnClose.active = false;
    this.tips.node.active = false;
    this.block.active = true;

    for (const { node } of this.cards) stopTweens(node);
    this.showFaces(arrangeGifts(this.gifts, chosenIndex, wonPrize));

    // Adds the chosen card again, so that it is drawn in front of the others.
    this.content.add(this.cards[chosenIndex]!.node);

    this.turnChosen(chosenIndex);
    for (const index of this.cards.keys()) {
      if (index !== chosenIndex) this.turnOther(index, chosenIndex);
    }
  }

  /** Moves the chosen card to the middle and turns it over. Afterwards, the player can close the window. */
  private turnChosen(index: number): void {
    const animation = tween(this.cards[index]!.node);

    // In the middle, the card grows and shrinks a little.
    animation
      .to(0.2, { ...MIDDLE_POSITION, scale: 1.1 })
      .to(0.08, { scale: 1.15 })
      .to(0.08, { scale: 1.1 })
      .delay(0.4);

    // A flash of light follows, during which the card is turned over.
    animation.call(() => this.playBurst()).delay(0.1);
    this.addFlip(animation, index, 'face', { scaleX: 1.2, scaleY: 1.15 });
    animation.to(0.1, { scaleX: 1.15 }).to(0.2, { scaleX: 1.2 }).delay(0.2);

    animation.call(() => this.finishChoice(index)).start();
  }

  private finishChoice(chosenIndex: number): void {
    this.btnClose.active = this.confirmBtn.active = true;
    this.floatCard(chosenIndex);
  }

  private playBurst(): void {
    this.ani.node.active = true;
    this.ani.play('baodian');
    hub.AudioHelper.Self?.playClip(AudioName.reward);
  }

  /** Turns over a card that wasn't chosen. The middle card also moves away, because the chosen one takes its place. */
  private turnOther(index: number, chosenIndex: number): void {
    const isMiddleCard = CARD_POSITIONS[index] === MIDDLE_POSITION;
    const placeIndex = isMiddleCard ? chosenIndex : index;
    const place = CARD_POSITIONS[placeIndex]!;
    const animation = tween(this.cards[index]!.node)
      .to(0.2, { ...place, scale: UNCHOSEN_SCALE })
      .delay(1.5);
    this.addFlip(animation, index, 'face', { scaleX: UNCHOSEN_SCALE }).start();
  }
}

/**
 * Requests the prize for a card. The request isn't retried after the next login, because the window fetches the current
 * state when it opens again, and a late response wouldn't be shown to the player.
 */
function requestPrize(act_id: ActBtnData['act_id'], room_id: string) {
  const claimRequest = hub.activityService.getActiveReward({ act_id, room_id }, SPENDING_TIMEOUT);
  return withWaitingOverlay(claimRequest, SPENDING_TIMEOUT);
}

/** Updates the buttons that show how many hands are left until the player may turn over a card. */
function updateHandCounts(room_id: string): void {
  const { COIN_TABLE: atCoinTable, SETTLEMENT: inSettlement } = SCENE_TYPE;
  for (const scene of [atCoinTable, inSettlement]) void hub.activityManager.checkStaticActive(scene, { room_id });
}

const cardPartsOf = (node: Node) => ({ node, ...fieldsOf(node, envelopeCard) });
