import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { pictureAt } from '../../engine/assets/pictures.ts';
import type { Stop } from '../../engine/clock.ts';
import type { Node } from '../../engine/Node.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { group, image, text } from '../../ui/kit/elements/basic.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../ui/kit/layout.ts';
import { solidColor } from '../../ui/kit/skins/parts.ts';

const MAX_DELAY = 640;
/** The value of `netType` for a wireless network. */
const WIRELESS = 1;
const BAR_COUNT = 4;
/** Minimum delay in milliseconds, colour, and number of lit bars. */
const DELAY_LEVELS = [
  [500, '#BB0000', 1],
  [300, '#FF0000', 2],
  [100, '#E7CD09', 3],
  [0, '#1AE94B', 4],
] as const;

export const delayLayout = darkPanel(
  { size: [104, 32], radius: 16, hidden: true },
  {
    'bars@': group(
      { at: [-38, -4] },
      Object.fromEntries(
        Array.from({ length: BAR_COUNT }, (_, index) => [
          index,
          image(solidColor('#ffffff', 1), { at: [index * 6, index * 2], size: [4, 6 + index * 4] }),
        ]),
      ),
    ),
    'waves@Sprite': image(null, { at: [-36, 0], size: [28, 28] }),
    'ms@Label': text('', { at: [42, 0], anchor: [1, 0.5], fontSize: 18, weight: 700 }),
  },
);

/** Returns how a network delay is displayed: text, colour and number of lit bars. */
export function delayLook(delay: number): { words: string; color: string; lit: number } {
  const ms = Math.min(Math.max(delay, 0), MAX_DELAY);
  const [, color, lit] = DELAY_LEVELS.find(([minDelay]) => ms >= minDelay)!;
  return { words: `${ms}ms`, color, lit };
}

/** Keeps the delay indicator up to date until the returned function is called. */
export function showNetDelay(badge: Node): Stop {
  const { bars, waves, ms } = fieldsOf(badge, delayLayout);
  const updateIndicator = () => {
    const { words, color, lit } = delayLook(globalData.netDelayTime);
    ms.text = words;
    ms.color = waves.color = color;
    const isWireless = globalData.netType === WIRELESS;
    waves.picture = isWireless ? pictureAt(`art://glyph-signal-${Math.max(1, lit - 1)}`) : null;
    for (const [index, bar] of bars.children.entries()) {
      bar.active = !isWireless && index < lit;
      bar.ensureComponent(Sprite).color = color;
    }
  };
  updateIndicator();
  return eventMananger.AddListener(EventName.on_net_delay_change, updateIndicator);
}
