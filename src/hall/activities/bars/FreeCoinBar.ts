import { SCENE_TYPE } from '../../../core/constants/SCENE_TYPE.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import type { Node } from '../../../engine/Node.ts';
import { registerClass } from '../../../engine/registry.ts';
import { Layout } from '../../../engine/widgets/Layout.ts';
import { hub } from '../../../hub.ts';
import { ActivityBtnEnter } from '../../../services/activity/ActivityBtnEnter.ts';
import { ActivityButton } from '../../../services/activity/ActivityButton.ts';
import type { ActBtnData } from '../../../services/activity/activityTypes.ts';
import { showFreeCoinDots } from '../../../services/activity/freeCoins.ts';
import type { AnswerNote } from '../../../ui/kit/elements/answerNote.ts';
import { freeCoinCard } from './addresses.ts';

declare module '../../../ui/kit/layout.ts' {
  interface Kinds {
    FreeCoinBar: FreeCoinBar;
  }
}

/** Lists the activities that give free coins, each with its current state. */
@registerClass('FreeCoinBar')
export class FreeCoinBar extends ActivityBtnEnter {
  override scene_type: number = SCENE_TYPE.FREE_COINS;
  /** A note outside the list, shown while the list is empty. */
  note: AnswerNote | null = null;
  private actIds: number[] = [];

  /** The number of activities in the list. */
  get count(): number {
    return this.actIds.length;
  }

  override onLoad(): void {
    super.onLoad();
    eventMananger.AddListener(EventName.refresh_freeact_btnstate, this.refrushBtnState, this);
  }

  override onDestroy(): void {
    super.onDestroy();
    eventMananger.RemoveListener(EventName.refresh_freeact_btnstate, this.refrushBtnState, this);
  }

  override getPrefabName(_scene: number, type: number): string | undefined {
    return freeCoinCard(type);
  }

  override setActivityBtnShow(_entry: ActBtnData, button: Node): void {
    button.active = true;
  }

  protected override async refresh(entries: ReadonlyMap<number, ActBtnData>): Promise<void> {
    this.actIds = [...entries.keys()];
    this.note?.showState('loaded', this.count);
    await super.refresh(entries);
    if (!this.isValid) return;

    // Arrange the cards of the free coins now. Otherwise they would jump to their positions one frame after they
    // appear.
    for (const node of [this.content, this.content.parent]) node?.component(Layout)?.arrange();
    await this.refrushBtnState();
  }

  /** Updates the state of these activities, or of all if none are given. */
  async refrushBtnState(actIds: number[] = []): Promise<void> {
    if (!this.isValid || !this.node.activeInTree) return;

    const states = await hub.activityManager.getActCollectBtnState(actIds.length ? actIds : this.actIds);
    if (!states || !this.isValid) return;

    for (const { act_id, state } of states) {
      const marks = this.buttonOf(act_id)?.component(ActivityButton)?.marks ?? {};
      for (const [markedState, mark] of Object.entries(marks)) mark.active = Number(markedState) === state;
    }
    showFreeCoinDots(states);
  }
}
