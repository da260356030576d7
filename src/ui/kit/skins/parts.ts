import type { Picture } from '../../../engine/Picture.ts';
import {
  type Canvas,
  drawBox,
  drawDisc,
  drawShape,
  notchedRect,
  radialGradient,
  verticalGradient,
  withAlpha,
} from '../brush.ts';
import { GOLD, JADE, LACQUER, LINE, NIGHT, PLUM, QUALITIES, type Quality } from '../palette.ts';
import { skin } from '../skin.ts';

/** Background of a tab: red if the tab is selected, otherwise light. */
export function tabPlate(chosen: boolean, height: number): Picture {
  return skin(`tab/${chosen}/${height}`, () => ({
    width: 60,
    height,
    shadow: [5, 2, 8],
    border: [24, 0, 24, 0],
    paint: (canvas, w, h) => {
      const r = Math.min(17, h * 0.34);
      if (!chosen) {
        // The rim and the face.
        drawBox(canvas, 0, 0, w, h, r, '#C79A5E');
        drawBox(canvas, 2, 2, w - 4, h - 4, r - 2, verticalGradient('#FBE9C2', '#EBCD92'));
        return;
      }

      // The shadow, the rim, the face, and a golden line in it.
      drawBox(canvas, 2, 5, w - 4, h - 4, r, PLUM, { alpha: 0.35, blur: 2 });
      drawBox(canvas, 0, 0, w, h, r, LACQUER[3]);
      drawBox(canvas, 2, 2, w - 4, h - 4, r - 2, verticalGradient('#F0604A', '#B5232A'));
      drawBox(canvas, 4.5, 4.5, w - 9, h - 9, r - 4, '#FFD98A', { line: 1.5, alpha: 0.85 });
    },
  }));
}

/** The square behind a reward, in the color of its quality. */
export function rewardSquare(quality: Quality, size: number): Picture {
  return skin(`reward/${quality}/${size}`, () => ({
    width: size,
    height: size,
    shadow: [4, 1, 8],
    paint: (canvas) => {
      const [light, main, deep, rim] = QUALITIES[quality];
      const r = size * 0.17;

      // The shadow, the rim, the edge, and the face, which is brightest behind the reward.
      drawBox(canvas, 2, 5, size - 4, size - 4, r, PLUM, { alpha: 0.3, blur: 2 });
      drawBox(canvas, 0, 0, size, size, r, rim);
      drawBox(canvas, 2, 2, size - 4, size - 4, r - 2, verticalGradient(light, main, deep));
      const face = radialGradient([0.5, 0.42, 0.62], '#ffffff', light, main);
      drawBox(canvas, 5.5, 5.5, size - 11, size - 11, r - 5, face);

      const innerLine = notchedRect(9, 9, size - 18, size - 18, 6);
      drawShape(canvas, innerLine, [0, 0, size, size], deep, { line: 1.3, alpha: 0.45 });
    },
  }));
}

/** The dark pill with a golden outline behind a number, such as the player's balance. */
export function capsulePlate(height: number): Picture {
  return nightBox(`capsule/${height}`, height, height / 2, 0.78);
}

/** A dark surface with a golden outline, for messages, the waiting overlay, and panels at a table. */
export function nightPanel(radius = 18, alpha = 0.9): Picture {
  return nightBox(`night/${radius}/${alpha}`, radius * 2 + 20, radius, alpha);
}

/** Returns a dark box with a golden outline. `alpha` is the opacity of its surface, from 0 to 1. */
function nightBox(name: string, height: number, radius: number, alpha: number): Picture {
  // The corners keep their shape when the picture is stretched.
  const sideBorder = radius + 2;
  const endBorder = Math.min(radius + 2, height / 2);

  return skin(name, () => ({
    width: radius * 2 + 12,
    height,
    border: [sideBorder, endBorder, sideBorder, endBorder],
    paint: (canvas, w, h) => {
      drawBox(canvas, 0, 0, w, h, radius, NIGHT, { alpha });
      drawBox(canvas, 1, 1, w - 2, h - 2, radius - 1, verticalGradient(GOLD[1], GOLD[3]), { line: 2 });
    },
  }));
}

/** The mark on a button behind which something new waits. With a number, it is larger and can be stretched. */
export function redDot(hasNumber: boolean): Picture {
  const size = hasNumber ? 28 : 18;
  return skin(`dot/${size}`, () => ({
    width: size,
    height: size,
    shadow: [2, 1, 4],
    border: hasNumber ? [14, 0, 13, 0] : undefined,
    paint: (canvas, w, h) => {
      // The shadow, the white rim, and the red face.
      drawBox(canvas, 0, 2, w, h, h / 2, '#3a0410', { alpha: 0.45, blur: 1.2 });
      drawBox(canvas, 0, 0, w, h, h / 2, '#ffffff');
      drawBox(canvas, 2.2, 2.2, w - 4.4, h - 4.4, h / 2 - 2.2, verticalGradient('#FF6A55', '#E02424'));
    },
  }));
}

const FLAG_COLORS = {
  red: ['#FF7A5E', '#C9242B'],
  jade: ['#5AD8A0', '#128562'],
  gold: ['#FFD964', '#E2831A'],
} as const;
export type FlagColor = keyof typeof FLAG_COLORS;

/** A ribbon with a notched end that extends beyond a card's left edge. */
export function flagRibbon(color: FlagColor): Picture {
  return skin(`flag/${color}`, () => ({
    width: 60,
    height: 36,
    border: [10, 0, 14, 0],
    paint: (canvas, w) => {
      const area = [0, 0, w, 30] as const;
      // The dark fold at the lower left, where the ribbon goes behind the card.
      drawShape(canvas, 'M0 30L6 36V30Z', [0, 30, 6, 6], withAlpha('#3a0410', 0.8));
      // The ribbon, with a notch in its right end, and a light line along its upper edge.
      drawShape(canvas, `M0 0H${w}L${w - 8} 15L${w} 30H0Z`, area, verticalGradient(...FLAG_COLORS[color]));
      drawShape(canvas, `M0 1H${w - 2}`, area, '#ffffff', { line: 2, alpha: 0.35 });
    },
  }));
}

export const BADGE_COLORS = {
  gold: { fill: ['#FFE9A0', '#F0A030'], rim: '#8E4A08', text: '#5E2A06' },
  violet: { fill: ['#8E62D8', '#4E2C96'], rim: '#2A1560', text: '#FFFFFF' },
  bronze: { fill: ['#C97A2C', '#8A4A10'], rim: '#4E2606', text: '#FFF3CF' },
  red: { fill: ['#F0604A', '#B5232A'], rim: '#5E0B18', text: '#FFF3CF' },
  jade: { fill: ['#5AD8A0', '#128562'], rim: '#0A4A3B', text: '#FFFFFF' },
  sky: { fill: ['#5FB4F0', '#1E66B8'], rim: '#0E3468', text: '#FFFFFF' },
} as const;
export type BadgeColor = keyof typeof BADGE_COLORS;

/** Background of a badge, for any width. If it is round, its ends are half circles. */
export function badgePlate(color: BadgeColor, height: number, round: boolean): Picture {
  return skin(`badge/${color}/${height}/${round}`, () => ({
    width: 50,
    height,
    border: [20, 0, 20, 0],
    paint: (canvas, w, h) => {
      const { fill, rim } = BADGE_COLORS[color];
      const r = round ? h / 2 : 7;
      drawBox(canvas, 0, 0, w, h, r, rim);
      drawBox(canvas, 1.8, 1.8, w - 3.6, h - 3.6, r - 1.8, verticalGradient(...fill));
    },
  }));
}

/**
 * The groove of progress bars and sliders, on which `barFilling` is placed. On a light panel it is light, too, because a
 * dark groove would look like a full bar there.
 */
export function barGroove(height: number, light = false): Picture {
  return skin(`bar/groove/${height}/${light}`, () => ({
    width: height + 8,
    height,
    border: [height / 2, 0, height / 2, 0],
    paint: (canvas, w, h) => {
      if (!light) {
        drawBox(canvas, 0, 0, w, h, h / 2, '#3A1424');
        return;
      }

      drawBox(canvas, 0, 0, w, h, h / 2, '#B98F5A');
      drawBox(canvas, 1.5, 1.5, w - 3, h - 3, h / 2 - 1.5, verticalGradient('#DCC59A', '#F3E6C8'));
    },
  }));
}

/** The golden filling of progress bars and sliders. */
export function barFilling(height: number): Picture {
  return skin(`bar/filling/${height}`, () => ({
    width: height + 8,
    height,
    border: [height / 2, 0, height / 2, 0],
    paint: (canvas, w, h) => {
      // The filling, and a reflection on its upper part.
      drawBox(canvas, 2, 2, w - 4, h - 4, h / 2 - 2, verticalGradient('#FFF0A0', '#FFC02E', '#F08A1A'));
      drawBox(canvas, 5, 3.5, w - 10, (h - 4) * 0.32, h * 0.16, '#ffffff', { alpha: 0.5 });
    },
  }));
}

/** The knob that the player moves along a slider. */
export function sliderKnob(): Picture {
  return skin('knob', () => ({
    width: 40,
    height: 40,
    shadow: [2, 0, 6],
    paint: (canvas) => {
      // The shadow, a golden ring with a dark rim, the red middle, and a reflection on it.
      drawDisc(canvas, 20, 23, 20, '#5a2a08', { alpha: 0.35, blur: 1.2 });
      drawDisc(canvas, 20, 20, 20, GOLD[4]);
      drawDisc(canvas, 20, 20, 18, verticalGradient(...GOLD.slice(0, 4)));
      drawDisc(canvas, 20, 20, 11.5, verticalGradient('#F0604A', '#B5232A'));
      drawDisc(canvas, 20, 15, 6, '#ffffff', { ry: 2.8, alpha: 0.45 });
    },
  }));
}

/** The track of a switch, on which its knob slides. */
export function switchTrack(on: boolean): Picture {
  return skin(`switch/${on}`, () => ({
    width: 92,
    height: 46,
    paint: (canvas, w, h) => {
      const rim = on ? JADE[3] : '#6B5548';
      const face = on ? verticalGradient('#1E9E70', '#5AD8A0') : verticalGradient('#A28C7C', '#CDBBA9');
      drawBox(canvas, 0, 0, w, h, h / 2, rim);
      drawBox(canvas, 2, 2, w - 4, h - 4, h / 2 - 2, face);
    },
  }));
}

/** The knob of a switch, which is at one end of its track. */
export function switchKnob(): Picture {
  return skin('switch/knob', () => ({
    width: 38,
    height: 38,
    shadow: [0, 0, 3],
    paint: (canvas) => {
      // The shadow, the white face, its rim, and a ring in the middle.
      drawDisc(canvas, 19, 21, 19, '#2b1233', { alpha: 0.35 });
      drawDisc(canvas, 19, 19, 19, verticalGradient('#FFFFFF', '#FBE9C4'));
      drawDisc(canvas, 19, 19, 18.2, '#6B5548', { line: 1.5 });
      drawDisc(canvas, 19, 19, 12, LINE, { line: 2 });
    },
  }));
}

const CHECKBOX_SIZE = 36;

/** Returns the picture of a checkbox. It is round if only one of several can be on. */
export function checkBox(on: boolean, isRound = false): Picture {
  return skin(`check/${on}/${isRound}`, () => ({
    width: CHECKBOX_SIZE,
    height: CHECKBOX_SIZE,
    paint: (canvas, size) => {
      const radius = size * (isRound ? 0.5 : 0.26);
      const rim = on ? JADE[3] : '#A8763E';
      const face = on ? verticalGradient('#8BEBB5', '#1E9E70') : verticalGradient('#F1DFB8', '#FFFBEF');
      drawBox(canvas, 0, 0, size, size, radius, rim);
      drawBox(canvas, 2, 2, size - 4, size - 4, radius - 2, face);
      if (!on) return;

      if (isRound) drawDisc(canvas, size / 2, size / 2, size * 0.2, '#ffffff');
      else paintTick(canvas, size);
    },
  }));
}

function paintTick(canvas: Canvas, size: number): void {
  const start = `M${size * 0.25} ${size * 0.5}`;
  const downStroke = `l${size * 0.19} ${size * 0.22}`;
  const upStroke = `l${size * 0.34} ${-size * 0.41}`;
  drawShape(canvas, start + downStroke + upStroke, [0, 0, size, size], '#ffffff', { line: size * 0.14 });
}

/** Background of a text field. Its rim is golden while the field has the focus. */
export function inputField(focused: boolean): Picture {
  return skin(`input/${focused}`, () => ({
    width: 50,
    height: 54,
    border: 20,
    paint: (canvas, w, h) => {
      const rimWidth = focused ? 3 : 2;
      const rimColor = focused ? '#E08A1A' : '#B98F5A';
      drawBox(canvas, 0, 0, w, h, 14, rimColor);
      drawBox(canvas, rimWidth, rimWidth, w - 2 * rimWidth, h - 2 * rimWidth, 12, '#FFFDF6');

      // A shadow below the upper edge makes the field look sunken.
      const innerShadow = verticalGradient(withAlpha('#C79A5E', 0.35), withAlpha('#C79A5E', 0));
      drawBox(canvas, 4, 4, w - 8, 9, 6, innerShadow);
    },
  }));
}

/** The groove of a scroll bar, in which `scrollHandle` moves. */
export function scrollGroove(): Picture {
  return skin('scroll/groove', () => ({
    width: 10,
    height: 24,
    border: [0, 6, 0, 6],
    paint: (canvas, w, h) => drawBox(canvas, 0, 0, w, h, 5, '#C79A5E', { alpha: 0.38 }),
  }));
}

/** The handle of a scroll bar, which shows the visible part of the content. */
export function scrollHandle(): Picture {
  return skin('scroll/handle', () => ({
    width: 10,
    height: 24,
    border: [0, 8, 0, 8],
    paint: (canvas, w, h) => {
      // The handle, and a light line along its left side.
      drawBox(canvas, 0, 0, w, h, 5, verticalGradient('#E2912A', '#A8540C'));
      drawBox(canvas, 2, 4, 3, h - 8, 1.5, '#ffffff', { alpha: 0.4 });
    },
  }));
}

/** A picture in a single color that fills a node, such as the dark layer behind a window. */
export function solidColor(color: string, alpha = 1): Picture {
  return skin(`plain/${color}/${alpha}`, () => ({
    width: 4,
    height: 4,
    // Paints beyond the edges, so that the pixels at the edges aren't partly transparent. When the picture is
    // stretched, such pixels would become visible.
    paint: (canvas, w, h) => drawBox(canvas, 0, 0, w + 2, h + 2, 0, color, { alpha }),
  }));
}
