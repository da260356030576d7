import { covered } from '../../../core/tools/covered.ts';
import type { TargetTown } from '../../../core/wire/hall/town.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import type { Vec3 } from '../../../engine/math.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { fineOrTold, heard } from '../../../services/shared/replies.ts';
import type { TownAction } from '../rules/kinds.ts';
import { townService } from '../service/townService.ts';
import type { TownView } from '../views/TownView.ts';
import type { Helped } from './pets.ts';

/** What the player does in the town that he visits. Made anew for each town. */
export interface Mode {
  /** Why it can't begin now; empty when it can. */
  refusal(): string;
  /** Brings up what he aims at. */
  enter(): Promise<void>;
  leave(): void;
}

export type Deed = Exclude<TownAction, 0>;

/** What the modes use of the screen. */
export interface VisitedTown {
  readonly target_uid: number;
  readonly townDataInfo: TargetTown;
  readonly view: TownView;
  /** All that shakes when something is hit. */
  readonly root: Node;
  /** Nothing else can be touched until it is over. With a prize the action ends: the player sees it, and looks again. */
  act(deed: () => Promise<Prop | null>): void;
  /** The player's own pet for it is there. */
  hasPet(action: Helped): boolean;
  /** It throws or fires, and `shot` flies from there. */
  petStrikes(action: Helped, shot: (from: Vec3) => Promise<void>): Promise<void>;
  /** So many hammers of the other player are gone. */
  loseHammers(count: number): void;
}

/**
 * Tells the hall of a raid or an attack before it begins. What was announced stays so until the hall has answered to
 * the first bomb or to the shot, also when the player leaves: a lost reply must not cost a second one.
 */
export class Announcement {
  constructor(
    private readonly kind: Helped,
    private readonly target: number,
  ) {}

  get isOpen(): boolean {
    return hub.townBaseManager.announced[this.kind] === this.target;
  }

  async make(): Promise<boolean> {
    if (this.isOpen) return true;
    if (!fineOrTold(await heard(covered(townService.doOperOtherTown(this.kind, this.target))))) return false;
    hub.townBaseManager.announced[this.kind] = this.target;
    return true;
  }

  async answer<R extends { err_id?: number }>(asked: Promise<R | null>): Promise<R | null> {
    const reply = await asked;
    if (reply) hub.townBaseManager.announced[this.kind] = 0;
    return fineOrTold(reply);
  }
}
