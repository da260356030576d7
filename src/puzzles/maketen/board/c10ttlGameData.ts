import { D } from '../../../core/config/D.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { C10TTL_MODE, C10TTL_NETWORK } from '../../../services/rooms/c10ttl.ts';
import { floorCount, propEffects } from '../levels.ts';
import { Combo } from '../rules/Combo.ts';

/**
 * Row of `Client_Config`: how long the player has to remove the next pair so that the chain of pairs goes on, in
 * seconds, and how many times a chain can double the points.
 */
const COMBO_ROW = 30;

/**
 * Describes the current make-ten game. The fields for the tower keep their values after a game, because the result
 * window and the tower's page still use them.
 */
export class c10ttlGameData {
  /**
   * The level or ranked mode, as in `C10TTL_MODE`. In a game against other players, it tells whether points or time
   * decide.
   */
  game_mode: number = C10TTL_MODE.NONE;
  /** The room of a game against other players, as in `C10TTL_MODE`. */
  fight_mode: number = C10TTL_MODE.NONE;
  net_mode: number = C10TTL_NETWORK.NONE;
  is_ClimbingTower = false;
  /**
   * The tower floor being played: first its row in `csclearanceConfig`, then its real number. Floors above the last row
   * use that row.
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

  /** Prepares a game on a tower floor. `floor` is the floor's number on the server. */
  enterTower(floor: number): void {
    this.is_ClimbingTower = true;
    this.real_ClimbingTower_level = floor;
    this.curr_ClimbingTower_level = Math.min(floor, floorCount());
  }

  leaveTower(): void {
    this.is_ClimbingTower = false;
    this.curr_ClimbingTower_level = this.real_ClimbingTower_level = this.in_ClimbingTower_level = 0;
  }

  /** The row of the tower floor being played; 0 in any other game. */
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
