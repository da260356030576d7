import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { type Figure, figureAt } from '../../engine/animation/figures.ts';
import { app } from '../../engine/app.ts';
import { findAsset } from '../../engine/assets/assets.ts';
import type { Vec2 } from '../../engine/math.ts';
import { tween } from '../../engine/tween.ts';
import { hub } from '../../hub.ts';
import { buildNode, type Element } from '../../ui/kit/layout.ts';
import { mjTools } from '../mjTools.ts';
import type { View } from '../protocol/seats.ts';
import './callFigures.ts';
import { soundOfWin } from './winEffects.ts';

const STANDARD_CALLS = 'chipengganghu';
const STANDARD_WIN = 'lightningshort';

/**
 * Returns the name of the effect that a player has equipped: `eff_hupai` is the one for wins, `eff_gocard` the one for
 * announcing moves.
 */
function equippedEffectOf(view: View, field: 'eff_hupai' | 'eff_gocard'): string | undefined {
  const uid = mjTools.getuidBySite(mjTools.index_2_site(view));
  if (uid <= 0) return undefined;
  const itemId = hub.userManager.getLocalUserData(uid)[field];
  return D.itemDress[itemId]?.dressPrefab;
}

/**
 * Returns the animated figure with which a player announces their moves. Null if they have equipped none, or if it
 * can't announce this move.
 */
export function callFigureOf(view: View, sign: string): Figure | null {
  const name = equippedEffectOf(view, 'eff_gocard');
  if (!name || name === STANDARD_CALLS) return null;
  const figure = figureAt(`ab_effect://spine/caozuo/${name}`);
  return figure?.animations.includes(sign) ? figure : null;
}

const findWinEffect = (name: string) => findAsset('prefab', `ab_effect://hupai_particle/${name}`);

/**
 * Returns the effect and the sound for a player's wins: those that they have equipped, or else the standard ones. In
 * friend rooms, all players have the standard ones.
 */
export function winEffectOf(view: View): { effect: Element<any, any>; sound: string } | null {
  const equippedEffect = globalData.isAmongFriends() ? undefined : equippedEffectOf(view, 'eff_hupai');
  const name = equippedEffect || STANDARD_WIN;
  const effect = findWinEffect(name) ?? findWinEffect(STANDARD_WIN);
  return effect ? { effect, sound: soundOfWin(name) } : null;
}

/** How long a win effect on a single tile lasts, in seconds, and its scale compared with one at a player's seat. */
const [EFFECT_TIME, TILE_SCALE] = [2, 0.5];

/** Plays the player's win effect on a single tile, at a position in the interface. */
export function playWinEffectAt(view: View, { x, y }: Vec2): void {
  const winEffect = winEffectOf(view);
  if (!winEffect) return;

  // The effect is added as the first child, so that all windows are drawn in front of it.
  const node = buildNode(winEffect.effect, 'strike');
  app.scene.canvas.add(node, 0);
  node.setPosition(x, y);
  node.setScale(TILE_SCALE);

  hub.AudioHelper.Self?.playClip(winEffect.sound);
  tween(node)
    .delay(EFFECT_TIME)
    .call(() => node.destroy())
    .start();
}
