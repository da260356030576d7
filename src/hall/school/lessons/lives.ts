import { AppConfig } from '../../../core/config/AppConfig.ts';
import { onOffManager } from '../../../core/config/OnOffManager.ts';
import { Button } from '../../../engine/widgets/Button.ts';
import type { Label } from '../../../engine/widgets/Label.ts';
import type { Sprite } from '../../../engine/widgets/Sprite.ts';
import { hub } from '../../../hub.ts';
import { image, text, withComponent } from '../../../ui/kit/elements/basic.ts';
import { flag } from '../../../ui/kit/elements/marks.ts';
import { card } from '../../../ui/kit/elements/surfaces.ts';
import type { Element } from '../../../ui/kit/layout.ts';
import { failureHandler } from './videos.ts';

declare module '../../../core/config/D.ts' {
  interface Tables {
    collegelive: LiveRow;
  }
}

/** A live stream from which players can learn. */
interface LiveRow {
  id: number;
  live_name: string;
  liveimg_url: string;
  /** Ids of the streamers; missing for the operator's own channel. */
  live_openid?: readonly string[] | null;
}

/**
 * Id in the config table `collegelive` that stands for any streamer. For these streams, the platform expects an empty
 * id.
 */
const ANY_STREAMER = '1';

export const LIVE_SIZE = [300, 360] as const;

export const liveNames = ['testopenLive', 'zhib2', 'zhib1'] as const;
type LiveName = (typeof liveNames)[number];

/**
 * Button for a live stream. Its picture and the label for the stream's name are available as fields of the window, `img_`
 * and `txt_` plus the button's name.
 */
export function liveBtn<Name extends LiveName>(
  name: Name,
): Element<'Button' | 'UITransform', Record<`txt_${Name}`, Label> & Record<`img_${Name}`, Sprite>> {
  const parts = {
    [`img_${name}@Sprite`]: image(null, { at: [0, 36], size: LIVE_SIZE }),
    flag: flag('直播', 'red', { at: [-128, 190] }),
    [`txt_${name}@Label`]: text('', { at: [0, -182], size: [288, 36], fit: 'shrink', fontSize: 26, weight: 700 }),
  };
  return withComponent(card({ size: [320, 452] }, parts), 'Button', Button) as Element<any, any>;
}

const hasStreamers = ({ live_openid: ids }: LiveRow) => !!ids?.length;

/**
 * Returns the stream for each button. `testopenLive` and `zhib2` open the streams of streamers; the first of these
 * buttons has a feature switch. `zhib1` opens the operator's own channel.
 */
export function livesByButton(rows: readonly LiveRow[]): Record<LiveName, LiveRow | undefined> {
  const [firstStream, secondStream] = rows.filter(hasStreamers);
  return {
    testopenLive: onOffManager.getOnff('collage_live') ? firstStream : undefined,
    zhib2: secondStream,
    zhib1: rows.find((row) => !hasStreamers(row)),
  };
}

/** Opens the platform's page for the stream, or for the operator's own channel. */
export function openLive({ live_openid: streamerIds }: LiveRow): void {
  const fail = failureHandler('直播');
  if (!streamerIds?.length) {
    hub.miniGame.openChannelsLive({ finderUserName: AppConfig.VIDEO_CHANNEL, fail });
    return;
  }

  // For any streamer, the platform expects an empty id.
  const isAnyStreamer = String(streamerIds[0]) === ANY_STREAMER;
  hub.miniGame.openChannelsLiveCollection({ openIds: isAnyStreamer ? [''] : streamerIds, fail });
}
