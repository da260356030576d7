import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { Node } from '../../engine/Node.ts';
import type { Picture } from '../../engine/Picture.ts';
import { type Material, registerMaterial } from '../../engine/space/Material.ts';
import { MeshRenderer } from '../../engine/space/MeshRenderer.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { hub } from '../../hub.ts';
import { LIGHTS } from '../../ui/kit/styles.ts';

/** Colours of the light around the newest discard, by their names in the table of skins. */
const COLORS: Record<string, string> = {
  eff_dachuguang: LIGHTS.gold,
  eff_dachuguang_600002: LIGHTS.fire,
  eff_dachuguang_600003: LIGHTS.ice,
  eff_dachuguang_600004: LIGHTS.jade,
  eff_dachuguang_600005: LIGHTS.violet,
  eff_dachuguang_600006: LIGHTS.rose,
  eff_dachuguang_600007: LIGHTS.amber,
  eff_dachuguang_600008: LIGHTS.moon,
};

const DEFAULT_GLOW = 'eff_dachuguang';

/** Size of a lying tile, and how far the light reaches beyond it. */
const [TILE_WIDTH, TILE_LENGTH, GLOW_REACH] = [0.135, 0.185, 0.09];
const PIXELS_PER_UNIT = 640;

const glows: Record<string, Material | undefined> = Object.fromEntries(
  Object.entries(COLORS).map(([name, color]) => [
    name,
    registerMaterial(`light of ${name}`, { picture: glowPicture(color), flat: true, order: 3 }),
  ]),
);

function glowPicture(color: string): Picture {
  const [width, height] = [TILE_WIDTH + 2 * GLOW_REACH, TILE_LENGTH + 2 * GLOW_REACH].map((length) =>
    Math.round(length * PIXELS_PER_UNIT),
  );
  return {
    address: `table discard ${color}`,
    width: width!,
    height: height!,
    source: (canvas) => {
      const edge = GLOW_REACH * PIXELS_PER_UNIT;
      const [innerWidth, innerHeight] = [width! - 2 * edge, height! - 2 * edge];
      const scale = Math.abs(canvas.getTransform().a);
      canvas.shadowColor = color;
      for (const [blur, strokeWidth, strokeColor] of [
        [40, 14, color],
        [24, 10, color],
        [6, 5, '#FFFFFF'],
      ] as const) {
        canvas.lineWidth = strokeWidth;
        canvas.shadowBlur = blur * scale;
        canvas.strokeStyle = strokeColor;
        canvas.beginPath();
        canvas.roundRect(edge, edge, innerWidth, innerHeight, 8);
        canvas.stroke();
      }
    },
  };
}

/** The name of the light around this player's discards. In friend rooms, everybody has the common one. */
export function glowNameOf(uid: number): string {
  const dress = globalData.isAmongFriends() || uid <= 0 ? 0 : hub.userManager.getLocalUserData(uid).eff_chupai;
  return D.itemDress[dress]?.dressPrefab || DEFAULT_GLOW;
}

/** A pulsing light that lies around one tile at a time. */
export class DiscardGlow {
  private readonly node: Node;
  private readonly mesh: MeshRenderer;

  constructor(parent: Node) {
    this.node = parent.add(new Node('discard glow'));
    this.mesh = this.node.addComponent(MeshRenderer, { mesh: 'ground' });
    this.node.active = false;
  }

  /** Shows the light with this name at a tile, or nothing if the name is unknown. */
  show(tile: Pick<Node, 'x' | 'y' | 'z' | 'rotationY'>, name: string): void {
    const face = glows[name];
    this.hide();
    if (!face) return;
    this.mesh.face = face;
    this.node.active = true;
    this.node.setPosition(tile.x, tile.y + 0.052, tile.z).setRotation(0, tile.rotationY - 90, 0);
    const scale = (part: number) => ({
      scaleX: (TILE_WIDTH + 2 * GLOW_REACH) * part,
      scaleZ: (TILE_LENGTH + 2 * GLOW_REACH) * part,
    });
    Object.assign(this.node, scale(1));
    tween(this.node)
      .play(tween(this.node).to(0.45, scale(1.1), { ease: 'sineInOut' }))
      .play(tween(this.node).to(0.45, scale(1), { ease: 'sineInOut' }))
      .forever()
      .start();
  }

  hide(): void {
    stopTweens(this.node);
    this.node.active = false;
  }
}
