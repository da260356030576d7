import { D } from '../../../core/config/D.ts';
import type { Node } from '../../../engine/Node.ts';
import { tween } from '../../../engine/tween.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { hub } from '../../../hub.ts';
import { countOf } from '../../../services/player/me.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { image } from '../../../ui/kit/elements/basic.ts';
import { repeat } from '../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { buildNode, type NodeProps } from '../../../ui/kit/layout.ts';
import { OwnTown } from '../own/OwnTown.ts';
import { ownLayout } from '../own/ownLayout.ts';
import { EVENT_TOWN, TownItemID } from '../rules/kinds.ts';
import type { TownChange, TownData } from '../service/TownData.ts';
import type { TownEvent } from '../service/townPushes.ts';
import { StageView, stageView } from './StageView.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uitownmain: UiTownMain;
  }
}

/** Steps of the tutorial in the player's own town: build something, visit another player. */
const Step = { NONE: 0, BUILD: 1, FRIENDS: 2 } as const;
/** If the player has fewer hammers than this, the tutorial for building isn't shown. */
const MIN_HAMMERS = 20;

const shield = image('art://item-shield', { size: [40, 40] });

/** Adds a hand that points at a control and moves back and forth. It is hidden at first. */
function addHand(control: Node, name: string, place: NodeProps): Node {
  const picture = image('art://hand-pointing', { ...place, size: [90, 90], anchor: [0.17, 0.83] });
  const node = buildNode(picture, name, control);
  tween(node).by(0.4, { x: 10, y: -10 }).by(0.4, { x: -10, y: 10 }).forever().start();
  node.active = false;
  return node;
}

/** The player's own town, as a scene that shows only its current street. */
@window('ui_townvisit://uitownmain', ownLayout(stageView()))
export class UiTownMain extends OwnTown {
  private currStep: number = Step.NONE;
  /** Contains a shield for each defense card that the player can hold. */
  private defNode!: Node;
  /** Pictures of hands that point at the control of each tutorial step. The index is the step minus 1. */
  private hands!: Node[];

  override init(node: Node): void {
    super.init(node);

    // These parts are only for the town on the map. Here, a row of shields replaces the number of defense cards.
    for (const part of [this.defNum, this.hammerBg, this.userstarNum, this.past]) part.active = false;
    this.defNode = buildNode(autoLayout({ layout: { spacingX: 4 } }, {}), 'defNode', this.defNum.parent!);

    this.hands = [
      addHand(this.buildBtn, 'ani1', { at: [-40, 34], angle: 180 }),
      addHand(this.targetNode.node, 'ani2', { at: [80, 130] }),
    ];
  }

  protected override get view(): StageView {
    return this.buildNode.ensureComponent(StageView);
  }

  protected override streetName(grade: number): string {
    return `${grade}级小镇`;
  }

  override reload(): void {
    this.checkGuide(Step.BUILD);
    super.reload();
  }

  /** The tasks are only available when the town is shown on the map. */
  protected override async showTasks(): Promise<void> {
    this.taskBtn.active = false;
  }

  // ---- defense

  override async initScene(town: TownData): Promise<void> {
    this.showShields();
    await super.initScene(town);
  }

  override townChange(change: TownChange): void {
    super.townChange(change);
    if (change.prop === 'defense_card') this.showShields();
  }

  private showShields(): void {
    const { city_grade, defense_card: ownedShields } = this.town;
    const maxShields = D.cityList[city_grade]?.defLmt ?? 0;
    repeat(this.defNode, shield, Array(maxShields).fill(null), (node, _, index) => {
      node.ensureComponent(Sprite).grey = index >= ownedShields;
    });
  }

  // ---- guide

  protected override friendsShown(): void {
    this.checkGuide(Step.FRIENDS);
  }

  override townEvent(...event: TownEvent): void {
    super.townEvent(...event);
    if (event[0] === EVENT_TOWN.TOWN_CLOSE_FRIENDGUIDE) this.setGuideFinish(Step.FRIENDS);
  }

  protected override openBuildList(): void {
    super.openBuildList();
    this.setGuideFinish(Step.BUILD);
  }

  override onPlayHideEnd(): void {
    super.onPlayHideEnd();
    this.setGuideFinish(this.currStep);
  }

  /** Starts a step of the tutorial if the player can do it now and hasn't completed it, and no other step is shown. */
  private checkGuide(step: number): void {
    const isCompleted = !!hub.townBaseManager.record.guideInfoV2[step - 1];
    const canBegin = step !== Step.BUILD || countOf(TownItemID.TownItem_Chuizi) >= MIN_HAMMERS;
    if (this.currStep === Step.NONE && !isCompleted && canBegin) this.currStep = step;
    this.showHand();
  }

  private setGuideFinish(step: number): void {
    if (step === Step.NONE || step !== this.currStep) return;
    const { record } = hub.townBaseManager;
    record.guideInfoV2 = record.guideInfoV2.with(step - 1, 1);
    this.currStep = Step.NONE;
    this.showHand();
  }

  private showHand(): void {
    for (const [index, handNode] of this.hands.entries()) handNode.active = index === this.currStep - 1;
  }
}
