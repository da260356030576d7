import { D } from '../../../core/config/D.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { C10TTL_MODE, C10TTL_NETWORK } from '../../../services/rooms/c10ttl.ts';
import { floorCount, propEffects } from '../levels.ts';
import { Combo } from '../rules/Combo.ts';

/**
 * Row of `Client_Config`: how long the player has for the next pair, in seconds, and how many times a chain can double
 * the points.
 */
const COMBO_ROW = 30;

/** Describes the current game. The tower's fields stay set until the lobby opens. */
export class c10ttlGameData {
  /** The level, or the kind of ranked game, as in `C10TTL_MODE`. */
  game_mode: number = C10TTL_MODE.NONE;
  /** The room of a network game. */
  fight_mode: number = C10TTL_MODE.NONE;
  net_mode: number = C10TTL_NETWORK.NONE;
  is_ClimbingTower = false;
  /**
   * The floor being played: first its row in the table, then its number on the server. The number can be higher than
   * the last row.
   */
  curr_ClimbingTower_level = 0;
  real_ClimbingTower_level = 0;
  /** The floor that the tower's page showed last. */
  in_ClimbingTower_level = 0;
  /** True for the first simple game after the tutorial, which is made easy. */
  have_new_protect = false;
  combo = newCombo();

  /** Prepares for the next game of the same kind. */
  init(): void {
    this.combo = newCombo();
    this.have_new_protect = false;
  }

  /** `floor` is the floor's number on the server. */
  enterTower(floor: number): void {
    this.is_ClimbingTower = true;
    this.real_ClimbingTower_level = floor;
    this.curr_ClimbingTower_level = Math.min(floor, floorCount());
  }

  leaveTower(): void {
    this.is_ClimbingTower = false;
    this.curr_ClimbingTower_level = this.real_ClimbingTower_level = this.in_ClimbingTower_level = 0;
  }

  /** The floor of the tower; 0 in any other game. */
  get floor(): number {
    return this.is_ClimbingTower ? this.curr_ClimbingTower_level : 0;
  }

  get isAgainstOthers(): boolean {
    return this.net_mode === C10TTL_NETWORK.NETWORK;
  }

  get isEndless(): boolean {
    return this.isAgainstOthers && this.fight_mode === C10TTL_MODE.ENDLESS;
  }

  /** The level's number in analytics. Games among friends have their own numbers. */
  get level(): number {
    if (!this.isAgainstOthers) return this.game_mode;
    return globalData.bfID > 0 ? 10 * this.fight_mode : this.fight_mode;
  }

  /** Whether removed pairs earn points. */
  get hasScore(): boolean {
    return this.is_ClimbingTower || this.game_mode === C10TTL_MODE.RANK_SCORE;
  }
}

export function newCombo(): Combo {
  const [seconds = 8, cap = 5] = D.Client_Config[COMBO_ROW]?.globalArry ?? [];
  return new Combo(seconds, cap, propEffects());
}
