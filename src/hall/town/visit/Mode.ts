import { successOrShowFailure } from '../../../core/tools/replies.ts';
import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import type { TargetTown } from '../../../core/wire/hall/town.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import type { Vec3 } from '../../../engine/math.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { TownAction } from '../rules/kinds.ts';
import { townService } from '../service/townService.ts';
import type { TownView } from '../views/TownView.ts';
import type { PetAction } from './pets.ts';

/** An action that the player can perform in a visited town. A new instance is created for each town. */
export interface Mode {
  /** Returns a message explaining why the action can't start now, or an empty string if it can. */
  refusal(): string;
  /** Shows the targets that the player can tap. */
  enter(): Promise<void>;
  leave(): void;
}

export type VisitAction = Exclude<TownAction, 0>;

/** The parts of the screen for a visited town that the modes use. */
export interface VisitedTown {
  readonly target_uid: number;
  readonly townDataInfo: TargetTown;
  readonly view: TownView;
  /** Parent node of everything that shakes when something is hit. */
  readonly root: Node;
  /**
   * Runs `action` while all other touches are blocked. If `action` returns a prize, the player sees it in a popup, and
   * then the raid, the attack or the taking of coins ends.
   */
  runAction(action: () => Promise<Prop | null>): void;
  /** True if the screen can show the pet that helps with this action. */
  hasPet(action: PetAction): boolean;
  /** Plays the pet's attack. `shot` continues the animation from where the pet holds its bomb or rocket. */
  playPetStrike(action: PetAction, shot: (from: Vec3) => Promise<void>): Promise<void>;
  /** Subtracts hammers from the number that is shown for the other player. */
  loseHammers(count: number): void;
}

/**
 * Notifies the server of a raid or an attack before it starts. This is valid until the server has responded to the
 * first bomb or to the missile. If that response gets lost, the player can try again without paying for another bomb or
 * missile.
 */
export class Announcement {
  constructor(
    private readonly kind: PetAction,
    private readonly target: number,
  ) {}

  get isOpen(): boolean {
    return hub.townBaseManager.announcedTargets[this.kind] === this.target;
  }

  /** Returns false if the request failed; the player has already seen an error message. */
  async announce(): Promise<boolean> {
    if (this.isOpen) return true;
    const reply = await withWaitingOverlay(townService.doOperOtherTown(this.kind, this.target));
    if (!successOrShowFailure(reply)) return false;
    forgetRaid();
    hub.townBaseManager.announcedTargets[this.kind] = this.target;
    return true;
  }

  /**
   * Called with the server's reply to a bomb or missile; null if it got lost. After a reply, the next raid or attack
   * has to be announced again.
   */
  end(reply: object | null): void {
    if (reply) this.withdraw();
  }

  withdraw(): void {
    hub.townBaseManager.announcedTargets[this.kind] = 0;
  }
}

/** Called when the player begins another action, because the server then ends an unfinished raid. */
export function forgetRaid(): void {
  hub.townBaseManager.announcedTargets[TownAction.RAID] = 0;
}
