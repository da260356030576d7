import { successOrShowFailure } from '../../../core/tools/replies.ts';
import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import type { TargetTown } from '../../../core/wire/hall/town.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import type { Vec3 } from '../../../engine/math.ts';
import type { Node } from '../../../engine/Node.ts';
import { countOf } from '../../../services/player/me.ts';
import { TownAction, TownItemID } from '../rules/kinds.ts';
import { townService } from '../service/townService.ts';
import { Announcement, type Mode, type VisitedTown } from './Mode.ts';
import { BOMB_COUNT, RaidPanel } from './RaidPanel.ts';
import { burstBox, setBoxOpen } from './raidBox.ts';

/** The boxes that the player bombs in a raid. Each screen places them differently. */
export interface Boxes {
  readonly nodes: readonly Node[];
  show(): Promise<void>;
  hide(): void;
  /** Shows a bomb flying to the box from the given point on the screen. */
  throwBombAt(box: Node, from: Vec3): Promise<void>;
  /** Returns the `index` for a bomb's request. `bombNumber` counts the bombs of this raid, from 1. */
  requestIndexOf(box: Node, bombNumber: number): number;
}

/** The raid on another player's town: lets the player drop bombs on boxes and keep the hammers in them. */
export class RaidMode implements Mode {
  /** Number of bombs used in this raid, and the hammers found with them. */
  private useBombNum = 0;
  private allChuiZi = 0;
  /** Boxes that are still closed, in their order. */
  private closedBoxes: Node[] = [];
  private readonly boxes: Boxes;
  private readonly panel: RaidPanel;
  private readonly announcement: Announcement;

  constructor(
    private readonly visit: VisitedTown,
    panel: Node,
    createBoxes: (onTap: (box: Node) => void) => Boxes,
  ) {
    this.panel = new RaidPanel(panel);
    this.boxes = createBoxes((box) => this.openBox(box));
    this.announcement = new Announcement(TownAction.RAID, visit.target_uid);
  }

  /** True once a raid has started. Players who then switch to another action lose the remaining bombs. */
  get isUnderWay(): boolean {
    return this.useBombNum > 0;
  }

  refusal(): string {
    const isPaid = this.isUnderWay || this.announcement.isOpen || countOf(TownItemID.TownItem_TuxiCard) > 0;
    return isPaid ? '' : '没有突袭炸弹，您可以在牌局中掉落获取';
  }

  async enter(): Promise<void> {
    this.panel.show(true);
    await this.boxes.show();
    this.closedBoxes = [...this.boxes.nodes];
    this.resumeRaid(this.visit.townDataInfo.tuxi_found ?? []);
  }

  /** Continues an interrupted raid. `bombResults` has an entry for each bomb that was used. */
  private resumeRaid(bombResults: NonNullable<TargetTown['tuxi_found']>): void {
    // On the map, the server doesn't know which boxes were bombed, only how many, so the first ones are opened there.
    const bombedBoxes = this.closedBoxes.filter((box, boxIndex) => {
      const number = this.boxes.requestIndexOf(box, boxIndex + 1);
      return bombResults.some(({ index }) => index === number);
    });
    for (const box of bombedBoxes) setBoxOpen(box, true);
    this.closedBoxes = this.closedBoxes.filter((box) => !bombedBoxes.includes(box));

    this.useBombNum = bombResults.length;
    this.allChuiZi = bombResults.reduce((sum, { hammer_num }) => sum + hammer_num, 0);
    this.panel.showProgress(this.useBombNum, this.allChuiZi);
  }

  leave(): void {
    this.boxes.hide();
    for (const box of this.boxes.nodes) setBoxOpen(box, false);
    this.panel.show(false);
    this.useBombNum = 0;
    this.allChuiZi = 0;
  }

  private openBox(box: Node): void {
    if (this.closedBoxes.includes(box)) this.visit.runAction(() => this.dropBomb(box));
  }

  /** Drops a bomb on a box. Returns all hammers found in the raid if this was the last bomb, otherwise null. */
  private async dropBomb(box: Node): Promise<Prop | null> {
    // Only the first bomb has to be announced.
    const isAnnounced = this.isUnderWay || (await this.announcement.announce());
    if (!isAnnounced) return null;

    const index = this.boxes.requestIndexOf(box, this.useBombNum + 1);
    const reply = await withWaitingOverlay(townService.tuxiOtherTown(this.visit.target_uid, index));
    this.announcement.end(reply);

    const response = successOrShowFailure(reply);
    if (!response) return null;

    const bombPosition = this.panel.useBomb(this.useBombNum);
    this.useBombNum++;
    await this.openBoxAction(box, bombPosition, response.hammer_num);

    const wasLastBomb = this.useBombNum >= BOMB_COUNT || !!response.full;
    if (!wasLastBomb) return null;

    // After the last bomb, the player's pet may find more hammers.
    let hammers = this.allChuiZi;
    if (response.pet_reward > 0 && this.visit.hasPet(TownAction.RAID)) {
      hammers += response.pet_reward;
      await this.petTuxiResult(response.pet_reward);
    }

    return { prop_id: TownItemID.TownItem_Chuizi, prop_num: hammers };
  }

  /**
   * Shows a bomb that flies from `bombPosition` to a box and opens it. Adds the `hammers` found in the box to the total
   * of this raid.
   */
  private async openBoxAction(box: Node, bombPosition: Vec3, hammers: number): Promise<void> {
    this.closedBoxes = this.closedBoxes.filter((other) => other !== box);

    const previousTotal = this.allChuiZi;
    this.allChuiZi += hammers;

    await this.boxes.throwBombAt(box, bombPosition);
    // Stop if the player has moved on to another town in the meantime.
    if (!box.isValid) return;

    this.visit.loseHammers(hammers);

    // The hammers fly to the player's counter while the box bursts. Then a message says how many there were.
    const flight = hammers ? this.panel.collect(box, previousTotal, this.allChuiZi) : null;
    await burstBox(box, hammers > 0);
    const message = this.panel.showFoundHammers(hammers);
    await Promise.all([flight, message]);
  }

  /** Lets the player's pet open another box, in which it finds `hammers`. Does nothing if no box is left. */
  private async petTuxiResult(hammers: number): Promise<void> {
    const [box] = this.closedBoxes;
    if (box) await this.visit.playPetStrike(TownAction.RAID, (from) => this.openBoxAction(box, from, hammers));
  }
}
