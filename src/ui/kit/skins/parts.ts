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

export function tabPlate(chosen: boolean, height: number): Picture {
  return skin(`tab/${chosen}/${height}`, () => ({
    width: 60,
    height,
    shadow: [5, 2, 8],
    border: [24, 0, 24, 0],
    paint: (canvas, w, h) => {
      const r = Math.min(17, h * 0.34);
      if (chosen) drawBox(canvas, 2, 5, w - 4, h - 4, r, PLUM, { alpha: 0.35, blur: 2 });
      drawBox(canvas, 0, 0, w, h, r, chosen ? LACQUER[3] : '#C79A5E');
      drawBox(
        canvas,
        2,
        2,
        w - 4,
        h - 4,
        r - 2,
        chosen ? verticalGradient('#F0604A', '#B5232A') : verticalGradient('#FBE9C2', '#EBCD92'),
      );
      if (chosen) drawBox(canvas, 4.5, 4.5, w - 9, h - 9, r - 4, '#FFD98A', { line: 1.5, alpha: 0.85 });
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

      drawBox(canvas, 2, 5, size - 4, size - 4, r, PLUM, { alpha: 0.3, blur: 2 });
      drawBox(canvas, 0, 0, size, size, r, rim);
      drawBox(canvas, 2, 2, size - 4, size - 4, r - 2, verticalGradient(light, main, deep));
      drawBox(canvas, 5.5, 5.5, size - 11, size - 11, r - 5, radialGradient([0.5, 0.42, 0.62], '#ffffff', light, main));
      drawShape(canvas, notchedRect(9, 9, size - 18, size - 18, 6), [0, 0, size, size], deep, {
        line: 1.3,
        alpha: 0.45,
      });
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

function nightBox(name: string, height: number, radius: number, alpha: number): Picture {
  return skin(name, () => ({
    width: radius * 2 + 12,
    height,
    border: [radius + 2, Math.min(radius + 2, height / 2), radius + 2, Math.min(radius + 2, height / 2)],
    paint: (canvas, w, h) => {
      drawBox(canvas, 0, 0, w, h, radius, NIGHT, { alpha });
      drawBox(canvas, 1, 1, w - 2, h - 2, radius - 1, verticalGradient(GOLD[1], GOLD[3]), { line: 2 });
    },
  }));
}

export function redDot(hasNumber: boolean): Picture {
  const size = hasNumber ? 28 : 18;
  return skin(`dot/${size}`, () => ({
    width: size,
    height: size,
    shadow: [2, 1, 4],
    border: hasNumber ? [14, 0, 13, 0] : undefined,
    paint: (canvas, w, h) => {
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
      drawShape(canvas, 'M0 30L6 36V30Z', [0, 30, 6, 6], withAlpha('#3a0410', 0.8));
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

export function badgePlate(color: BadgeColor, height: number, round: boolean): Picture {
  return skin(`badge/${color}/${height}/${round}`, () => ({
    width: 50,
    height,
    border: [20, 0, 20, 0],
    paint: (canvas, w, h) => {
      const r = round ? h / 2 : 7;
      drawBox(canvas, 0, 0, w, h, r, BADGE_COLORS[color].rim);
      drawBox(canvas, 1.8, 1.8, w - 3.6, h - 3.6, r - 1.8, verticalGradient(...BADGE_COLORS[color].fill));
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
      drawBox(canvas, 0, 0, w, h, h / 2, light ? '#B98F5A' : '#3A1424');
      if (light) drawBox(canvas, 1.5, 1.5, w - 3, h - 3, h / 2 - 1.5, verticalGradient('#DCC59A', '#F3E6C8'));
    },
  }));
}

export function barFilling(height: number): Picture {
  return skin(`bar/filling/${height}`, () => ({
    width: height + 8,
    height,
    border: [height / 2, 0, height / 2, 0],
    paint: (canvas, w, h) => {
      drawBox(canvas, 2, 2, w - 4, h - 4, h / 2 - 2, verticalGradient('#FFF0A0', '#FFC02E', '#F08A1A'));
      drawBox(canvas, 5, 3.5, w - 10, (h - 4) * 0.32, h * 0.16, '#ffffff', { alpha: 0.5 });
    },
  }));
}

export function sliderKnob(): Picture {
  return skin('knob', () => ({
    width: 40,
    height: 40,
    shadow: [2, 0, 6],
    paint: (canvas) => {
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
      drawBox(canvas, 0, 0, w, h, h / 2, on ? JADE[3] : '#6B5548');
      drawBox(
        canvas,
        2,
        2,
        w - 4,
        h - 4,
        h / 2 - 2,
        on ? verticalGradient('#1E9E70', '#5AD8A0') : verticalGradient('#A28C7C', '#CDBBA9'),
      );
    },
  }));
}

export function switchKnob(): Picture {
  return skin('switch/knob', () => ({
    width: 38,
    height: 38,
    shadow: [0, 0, 3],
    paint: (canvas) => {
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
    paint: (canvas, s) => {
      const radius = s * (isRound ? 0.5 : 0.26);
      drawBox(canvas, 0, 0, s, s, radius, on ? JADE[3] : '#A8763E');
      drawBox(
        canvas,
        2,
        2,
        s - 4,
        s - 4,
        radius - 2,
        on ? verticalGradient('#8BEBB5', '#1E9E70') : verticalGradient('#F1DFB8', '#FFFBEF'),
      );

      if (on && isRound) drawDisc(canvas, s / 2, s / 2, s * 0.2, '#ffffff');
      else if (on) paintTick(canvas, s);
    },
  }));
}

function paintTick(canvas: Canvas, s: number): void {
  const tick = `M${s * 0.25} ${s * 0.5}l${s * 0.19} ${s * 0.22}l${s * 0.34} ${-s * 0.41}`;
  drawShape(canvas, tick, [0, 0, s, s], '#ffffff', { line: s * 0.14 });
}

/** Background of a text field. Its rim is golden while the field has the focus. */
export function inputField(focused: boolean): Picture {
  return skin(`input/${focused}`, () => ({
    width: 50,
    height: 54,
    border: 20,
    paint: (canvas, w, h) => {
      const rim = focused ? 3 : 2;
      drawBox(canvas, 0, 0, w, h, 14, focused ? '#E08A1A' : '#B98F5A');
      drawBox(canvas, rim, rim, w - 2 * rim, h - 2 * rim, 12, '#FFFDF6');
      drawBox(canvas, 4, 4, w - 8, 9, 6, verticalGradient(withAlpha('#C79A5E', 0.35), withAlpha('#C79A5E', 0)));
    },
  }));
}

export function scrollGroove(): Picture {
  return skin('scroll/groove', () => ({
    width: 10,
    height: 24,
    border: [0, 6, 0, 6],
    paint: (canvas, w, h) => drawBox(canvas, 0, 0, w, h, 5, '#C79A5E', { alpha: 0.38 }),
  }));
}

export function scrollHandle(): Picture {
  return skin('scroll/handle', () => ({
    width: 10,
    height: 24,
    border: [0, 8, 0, 8],
    paint: (canvas, w, h) => {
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
