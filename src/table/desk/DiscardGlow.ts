import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { Node } from '../../engine/Node.ts';
import type { Picture } from '../../engine/Picture.ts';
import { type Material, registerMaterial } from '../../engine/space/Material.ts';
import { MeshRenderer } from '../../engine/space/MeshRenderer.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { hub } from '../../hub.ts';
import type { Canvas } from '../../ui/kit/brush.ts';
import { LIGHTS } from '../../ui/kit/styles.ts';

/** Colors of the light around the newest discard, by their names in the table of skins. */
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
/** How long the light is shown around a new discard, in seconds. One of the lights stays longer. */
const FLASH_TIME = 1.2;
const LONGER_FLASHES: Record<string, number | undefined> = { eff_dachuguang_600002: 1.5 };

/** Size of a lying tile, and how far the light reaches beyond it. */
const [TILE_WIDTH, TILE_LENGTH, GLOW_REACH] = [0.135, 0.185, 0.09];
const PIXELS_PER_UNIT = 640;

const glows: Record<string, Material | undefined> = {};
for (const [name, color] of Object.entries(COLORS)) {
  glows[name] = registerMaterial(`light of ${name}`, { picture: glowPicture(color), flat: true, order: 3 });
}

type Outline = { left: number; top: number; width: number; height: number };

/** Returns the picture of a glowing frame that fits around a lying tile. */
function glowPicture(color: string): Picture {
  // The tile's outline is in the middle of the picture, and the margin is as wide as the light reaches.
  const margin = GLOW_REACH * PIXELS_PER_UNIT;
  const width = Math.round(TILE_WIDTH * PIXELS_PER_UNIT + 2 * margin);
  const height = Math.round(TILE_LENGTH * PIXELS_PER_UNIT + 2 * margin);

  const outline = { left: margin, top: margin, width: width - 2 * margin, height: height - 2 * margin };

  return {
    address: `table discard ${color}`,
    width,
    height,
    source: (canvas) => paintGlowingFrame(canvas, outline, color),
  };
}

/** Paints two colored lines with a wide glow, and a thin white line on top. */
function paintGlowingFrame(canvas: Canvas, { left, top, width, height }: Outline, color: string): void {
  // The canvas scales everything except the blur, so it is scaled here.
  const canvasScale = Math.abs(canvas.getTransform().a);
  canvas.shadowColor = color;

  for (const { blur, lineWidth, lineColor } of [
    { blur: 40, lineWidth: 14, lineColor: color },
    { blur: 24, lineWidth: 10, lineColor: color },
    { blur: 6, lineWidth: 5, lineColor: '#FFFFFF' },
  ]) {
    canvas.lineWidth = lineWidth;
    canvas.shadowBlur = blur * canvasScale;
    canvas.strokeStyle = lineColor;
    canvas.beginPath();
    canvas.roundRect(left, top, width, height, 8);
    canvas.stroke();
  }
}

/** Returns the name of the light around this player's newest discard. In friend rooms, all players have the same. */
export function glowNameOf(uid: number): string {
  if (globalData.isAmongFriends() || uid <= 0) return DEFAULT_GLOW;
  const equippedItem = hub.userManager.getLocalUserData(uid).eff_chupai;
  return D.itemDress[equippedItem]?.dressPrefab || DEFAULT_GLOW;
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
  show(tile: Pick<Node, 'x' | 'y' | 'z' | 'rotationY'>, glowName: string): void {
    const material = glows[glowName];
    this.hide();
    if (!material) return;

    this.mesh.face = material;
    this.node.active = true;
    this.node.setPosition(tile.x, tile.y + 0.052, tile.z).setRotation(0, tile.rotationY - 90, 0);

    // The light grows by a tenth and shrinks again, without end.
    const sizeAt = (scale: number) => ({
      scaleX: (TILE_WIDTH + 2 * GLOW_REACH) * scale,
      scaleZ: (TILE_LENGTH + 2 * GLOW_REACH) * scale,
    });
    Object.assign(this.node, sizeAt(1));

    const grow = tween(this.node).to(0.45, sizeAt(1.1), { ease: 'sineInOut' });
    const shrink = tween(this.node).to(0.45, sizeAt(1), { ease: 'sineInOut' });
    tween(this.node).play(grow).play(shrink).forever().start();
  }

  /** Shows the light with this name at a new discard for a moment. */
  flash(tile: Pick<Node, 'x' | 'y' | 'z' | 'rotationY'>, glowName: string): void {
    this.show(tile, glowName);
    tween(this.node)
      .delay(LONGER_FLASHES[glowName] ?? FLASH_TIME)
      .call(() => this.hide())
      .start();
  }

  hide(): void {
    stopTweens(this.node);
    this.node.active = false;
  }
}
