import { D } from '../../../core/config/D.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { C10TTL_MODE, C10TTL_NETWORK } from '../../../services/rooms/c10ttl.ts';
import { floorCount, propEffects } from '../levels.ts';
import { Combo } from '../rules/Combo.ts';

/** Row of `Client_Config`: seconds for the next pair, and how often it doubles the points. */
const COMBO = 30;

/** What is being played. The fields of the tower stay until the lobby shows. */
export class c10ttlGameData {
  /** The level, or what kind of ranked game; of `C10TTL_MODE`. */
  game_mode: number = C10TTL_MODE.NONE;
  /** The room of a game over the network. */
  fight_mode: number = C10TTL_MODE.NONE;
  net_mode: number = C10TTL_NETWORK.NONE;
  is_ClimbingTower = false;
  /** The floor that is played: of the table, and as the server counts. */
  curr_ClimbingTower_level = 0;
  real_ClimbingTower_level = 0;
  /** The one that the tower's page showed last. */
  in_ClimbingTower_level = 0;
  /** The first simple game after the lesson is made easy. */
  have_new_protect = false;
  combo = newCombo();

  /** For the next game of the same kind. */
  init(): void {
    this.combo = newCombo();
    this.have_new_protect = false;
  }

  /** `floor` is counted as the server does. */
  enterTower(floor: number): void {
    this.is_ClimbingTower = true;
    this.real_ClimbingTower_level = floor;
    this.curr_ClimbingTower_level = Math.min(floor, floorCount());
  }

  leaveTower(): void {
    this.is_ClimbingTower = false;
    this.curr_ClimbingTower_level = this.real_ClimbingTower_level = this.in_ClimbingTower_level = 0;
  }

  /** Of the tower; 0 for anything else. */
  get floor(): number {
    return this.is_ClimbingTower ? this.curr_ClimbingTower_level : 0;
  }

  get isAgainstOthers(): boolean {
    return this.net_mode === C10TTL_NETWORK.NETWORK;
  }

  get isEndless(): boolean {
    return this.isAgainstOthers && this.fight_mode === C10TTL_MODE.ENDLESS;
  }

  /** What the analytics calls the level: friends' games are counted apart. */
  get level(): number {
    if (!this.isAgainstOthers) return this.game_mode;
    return globalData.bfID > 0 ? 10 * this.fight_mode : this.fight_mode;
  }

  /** Whether quick pairs bring points. */
  get hasScore(): boolean {
    return this.is_ClimbingTower || this.game_mode === C10TTL_MODE.RANK_SCORE;
  }
}

export function newCombo(): Combo {
  const [seconds = 8, cap = 5] = D.Client_Config[COMBO]?.globalArry ?? [];
  return new Combo(seconds, cap, propEffects());
}
