import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { pictureAt } from '../../engine/assets/pictures.ts';
import type { Stop } from '../../engine/clock.ts';
import { clamp } from '../../engine/math.ts';
import type { Node } from '../../engine/Node.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { group, image, text } from '../../ui/kit/elements/basic.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { type FieldsOf, fieldsOf } from '../../ui/kit/layout.ts';
import { solidColor } from '../../ui/kit/skins/parts.ts';

/** Longest delay of the connection that is shown, in milliseconds. Longer ones are shown as this one. */
const MAX_DELAY = 640;
/** Value of `globalData.netType` for a wireless network. */
const WIRELESS = 1;
const BAR_COUNT = 4;
/** How a delay is displayed, starting with the longest. `minDelay` is in milliseconds. */
const DELAY_LEVELS = [
  { minDelay: 500, color: '#BB0000', litBars: 1 },
  { minDelay: 300, color: '#FF0000', litBars: 2 },
  { minDelay: 100, color: '#E7CD09', litBars: 3 },
  { minDelay: 0, color: '#1AE94B', litBars: 4 },
] as const;

/** Creates a symbol for the mobile network, with bars that grow from left to right. */
function signalBars() {
  const bars: Record<string, ReturnType<typeof image>> = {};
  for (let index = 0; index < BAR_COUNT; index++) {
    bars[index] = image(solidColor('#ffffff', 1), { at: [index * 6, index * 2], size: [4, 6 + index * 4] });
  }
  return bars;
}

export const delayLayout = darkPanel(
  { size: [104, 32], radius: 16, hidden: true },
  {
    'bars@': group({ at: [-38, -4] }, signalBars()),
    'waves@Sprite': image(null, { at: [-36, 0], size: [28, 28] }),
    'ms@Label': text('', { at: [42, 0], anchor: [1, 0.5], fontSize: 18, weight: 700 }),
  },
);

/** Returns how a network delay is displayed: text, color and number of lit bars. */
export function delayLook(delay: number): { words: string; color: string; litBars: number } {
  const shownDelay = clamp(delay, 0, MAX_DELAY);
  const { color, litBars } = DELAY_LEVELS.find(({ minDelay }) => shownDelay >= minDelay)!;
  return { words: `${shownDelay}ms`, color, litBars };
}

/** Keeps the delay indicator up to date until the returned function is called. */
export function showNetDelay(badge: Node): Stop {
  const parts = fieldsOf(badge, delayLayout);
  updateIndicator(parts);
  return eventMananger.AddListener(EventName.on_net_delay_change, () => updateIndicator(parts));
}

/** Shows the current delay as a number, with waves for a wireless network or bars for the mobile one. */
function updateIndicator({ bars, waves, ms }: FieldsOf<typeof delayLayout>): void {
  const { words, color, litBars } = delayLook(globalData.netDelayTime);
  ms.text = words;
  ms.color = waves.color = color;

  // There are only three waves, but four bars.
  const isWireless = globalData.netType === WIRELESS;
  const waveCount = Math.max(1, litBars - 1);
  waves.picture = isWireless ? pictureAt(`art://glyph-signal-${waveCount}`) : null;

  for (const [index, bar] of bars.children.entries()) {
    const isLit = index < litBars;
    bar.active = !isWireless && isLit;
    bar.ensureComponent(Sprite).color = color;
  }
}
