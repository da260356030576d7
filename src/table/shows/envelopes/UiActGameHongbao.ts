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

/** Positions of the cards. They are shuffled and turned over at the middle one. */
const CARD_POSITIONS = [
  { x: -258, y: -37, angle: 5 },
  { x: 0, y: -22, angle: 0 },
  { x: 258, y: -37, angle: -5 },
] as const;
const MIDDLE_POSITION = CARD_POSITIONS[1];
/** Scale of the cards that weren't chosen. */
const UNCHOSEN_SCALE = 0.85;

/** After some hands in a coin room, the player may turn over one of three cards. */
@window('ui_game_base://UiActGameHongbao', envelopesLayout)
export class UiActGameHongbao extends formOf(envelopesLayout) implements ActivityWindow {
  /**
   * Windows with this field are hidden when a new hand starts. It stays false here, so that a prize from this window
   * doesn't keep the next ones from opening.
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
    for (const [index, { node }] of this.cards.entries()) UIEventListener.Get(node).Click(() => void this.press(index));
    for (const button of [this.confirmBtn, this.btnClose]) {
      UIEventListener.Get(button).Click(() => this.hide(), AudioName.btnclose);
    }
  }

  override reload(entry: Pick<ActBtnData, 'act_id'>): void {
    this.entry = entry;
    this.isClaiming = false;
    this.title1.active = this.title2.active = this.confirmBtn.active = this.ani.node.active = false;
    this.block.active = this.btnClose.active = this.tips.node.active = true;
    this.tips.text = '';
    for (const [index, { node }] of this.cards.entries()) {
      stopTweens(node);
      Object.assign(node, CARD_POSITIONS[index]).setScale(1);
      this.showSide(index, false);
    }
    void this.loadCards();
  }

  /** Loads the state again after a reconnect, because a card may already have been turned over. */
  override renew(): void {
    if (this.isClaiming || !this.tips.node.active) return;
    updateHandCounts(this.room);
    void this.loadCards();
  }

  override onPlayHideEnd(): void {
    const { onHideCallBack: done } = this;
    this.onHideCallBack = null;
    done?.();
  }

  private get room(): string {
    return String(globalData.goldSiteID);
  }

  private async loadCards(): Promise<void> {
    const isCurrent = this.trackOpening('cards');
    const detail = await hub.activityService.getActiveDetail(this.entry.act_id, { room_id: this.room });
    const data = readJsonText(detail?.act_data);
    const gifts = data?.reward_list?.[data.step ?? 0]?.gifts;
    if (!isCurrent() || !gifts) return;
    const handsLeft: number = data.remain_count ?? 0;
    this.gifts = giftsOf(gifts);
    this.showFaces(bestInMiddle(this.gifts));
    this.block.active = true;
    for (const [index, { node }] of this.cards.entries()) {
      stopTweens(node);
      node.setScale(1);
      this.showSide(index, true);
      if (handsLeft) this.spread(index);
      else this.shuffle(index);
    }
    this.title1.active = handsLeft > 0;
    this.title2.active = !handsLeft;
    this.tips.text = handsLeft ? `再玩${handsLeft}局可翻牌` : '点击红包即可翻牌';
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

  private showSide(index: number, isOpen: boolean): void {
    const { main, back } = this.cards[index]!;
    main.active = isOpen;
    back.active = !isOpen;
  }

  /** Moves a card from the middle to its place. */
  private deal(index: number): Tween<Node> {
    const { node } = this.cards[index]!;
    node.setPosition(MIDDLE_POSITION.x, MIDDLE_POSITION.y).angle = CARD_POSITIONS[index]!.angle;
    return tween(node).to(0.2, CARD_POSITIONS[index]!);
  }

  private spread(index: number): void {
    this.deal(index)
      .delay(0.2)
      .call(() => this.finishDealing(index))
      .start();
  }

  /** Shows the faces once more, then shuffles the cards so that nobody knows which one is which. */
  private shuffle(index: number): void {
    const animation = this.deal(index)
      .delay(1)
      .to(0.1, { ...MIDDLE_POSITION, scale: 1 });
    this.flip(animation, index, false);
    if (index === 0) animation.call(() => this.pulse());
    animation
      .delay(0.3 + 0.45)
      .to(0.1, CARD_POSITIONS[index]!)
      .call(() => this.finishDealing(index))
      .start();
  }

  private pulse(): void {
    playSound('flip');
    const animation = tween(this.content);
    for (const scaleX of [1.1, 0.9, 1]) animation.to(0.1, { scaleX });
    animation.start();
  }

  private flip(
    animation: Tween<Node>,
    index: number,
    isOpen: boolean,
    to: { scaleX: number; scaleY?: number } = { scaleX: 1 },
  ) {
    return animation
      .to(0.1, { scaleX: 0 })
      .call(() => this.showSide(index, isOpen))
      .to(0.1, to);
  }

  private finishDealing(index: number): void {
    this.block.active = false;
    this.float(index);
  }

  private float(index: number): void {
    tween(this.cards[index]!.node).by(2, { y: -6 }).by(2, { y: 6 }).forever().start();
  }

  // ---- the choice

  async press(index: number): Promise<void> {
    if (this.isClaiming) return;
    this.isClaiming = true;
    const { room } = this;
    const isCurrent = this.trackOpening();
    eventMananger.sendEvent(EventName.on_game_hongbao_change);
    // Not retried after the next login, because the window fetches the current state when it opens again, and a late
    // response wouldn't be shown to the player.
    const claimRequest = hub.activityService.getActiveReward(
      { act_id: this.entry.act_id, room_id: room },
      SPENDING_TIMEOUT,
    );
    const reply = await withWaitingOverlay(claimRequest, SPENDING_TIMEOUT);
    if (reply) updateHandCounts(room);
    if (!isCurrent()) return;
    this.isClaiming = false;
    const wonPrize = successOrShowFailure(reply)?.reward?.[0];
    if (wonPrize) return this.reveal(index, wonPrize);
    void this.loadCards();
  }

  private reveal(chosenIndex: number, wonPrize: Prop): void {
    this.tips.node.active = this.btnClose.active = false;
    this.block.active = true;
    const gifts = arrangeGifts(this.gifts, chosenIndex, wonPrize);
    for (const { node } of this.cards) stopTweens(node);
    this.showFaces(gifts);
    this.content.add(this.cards[chosenIndex]!.node);
    this.turnChosen(chosenIndex);
    for (const index of this.cards.keys()) if (index !== chosenIndex) this.turnOther(index, chosenIndex);
  }

  private turnChosen(index: number): void {
    const { node } = this.cards[index]!;
    const animation = tween(node)
      .to(0.2, { ...MIDDLE_POSITION, scale: 1.1 })
      .to(0.08, { scale: 1.15 })
      .to(0.08, { scale: 1.1 })
      .delay(0.4)
      .call(() => this.burst())
      .delay(0.1);
    this.flip(animation, index, true, { scaleX: 1.2, scaleY: 1.15 })
      .to(0.1, { scaleX: 1.15 })
      .to(0.2, { scaleX: 1.2 })
      .delay(0.2)
      .call(() => {
        this.btnClose.active = this.confirmBtn.active = true;
        this.float(index);
      })
      .start();
  }

  private burst(): void {
    this.ani.node.active = true;
    this.ani.play('baodian');
    hub.AudioHelper.Self?.playClip(AudioName.reward);
  }

  /** The middle card takes the place of the chosen one, which moves to the middle. */
  private turnOther(index: number, chosenIndex: number): void {
    const place = CARD_POSITIONS[index === 1 ? chosenIndex : index]!;
    const animation = tween(this.cards[index]!.node)
      .to(0.2, { ...place, scale: UNCHOSEN_SCALE })
      .delay(1.5);
    this.flip(animation, index, true, { scaleX: UNCHOSEN_SCALE }).start();
  }
}

/** Updates the activity buttons at the table, which also show the number of hands. */
function updateHandCounts(room_id: string): void {
  for (const scene of [SCENE_TYPE.TYPE_7, SCENE_TYPE.TYPE_11]) {
    void hub.activityManager.checkStaticActive(scene, { room_id });
  }
}

const cardPartsOf = (node: Node) => ({ node, ...fieldsOf(node, envelopeCard) });
