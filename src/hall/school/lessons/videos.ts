import { AppConfig } from '../../../core/config/AppConfig.ts';
import { format } from '../../../core/tools/numbers.ts';
import { randomInt } from '../../../core/tools/random.ts';
import { serverTime } from '../../../core/tools/serverTime.ts';
import type { Node } from '../../../engine/Node.ts';
import { Button } from '../../../engine/widgets/Button.ts';
import { hub } from '../../../hub.ts';
import { image, leftAligned, text, withComponent } from '../../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { card } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { roundPlate } from '../../../ui/kit/skins/buttons.ts';
import { showFittedPicture } from '../../widgets/showFittedPicture.ts';

declare module '../../../core/config/D.ts' {
  interface Tables {
    eclipsecollege: VideoRow;
  }
}

/** A video of the operator's channel. */
interface VideoRow {
  videoId: number;
  video_name: string;
  /** Length of the video, as text. */
  show_time: string;
  videoimg_url: string;
  /** Limits of the random number of viewers that is shown for the video. */
  videonum: readonly [number, number];
  /** Id of the video in the platform's video channel. */
  video_url: string;
}

export const COVER_SIZE = [300, 169] as const;

/** How long the player has to be away to count as having watched a video, in milliseconds. */
const MIN_WATCH_TIME = 180_000;

const smallTextStyle = { fontSize: 20, color: INK.second } as const;

export const videoItem = withComponent(
  card(
    { size: [320, 278] },
    {
      'img_pic@Sprite': image(null, { at: [0, 44], size: COVER_SIZE }),
      play: image(roundPlate(48), { at: [118, -10], size: [48, 48] }),
      glyph: image('art://glyph-play', { at: [119, -9], size: [26, 26], color: INK.cream }),
      'txt_name@Label': text('', { at: [-144, -66], ...leftAligned(288, 34), weight: 700 }),
      time: autoLayout(
        { at: [-144, -106], anchor: [0, 0.5], layout: { spacingX: 6 } },
        {
          icon: image('art://glyph-clock', { size: [22, 22], color: INK.second }),
          'txt_ren@Label': text('', smallTextStyle),
        },
      ),
      viewers: autoLayout(
        { at: [144, -106], anchor: [1, 0.5], layout: { spacingX: 6 } },
        {
          icon: image('art://glyph-eye', { size: [22, 22], color: INK.second }),
          'txt_rennum@Label': text('', smallTextStyle),
        },
      ),
    },
  ),
  'Button',
  Button,
);

export function showVideo(node: Node, row: VideoRow): void {
  const { img_pic, txt_name, txt_ren, txt_rennum } = fieldsOf(node, videoItem);
  node.name = `video_${row.videoId}`;
  void showFittedPicture(img_pic, row.videoimg_url, COVER_SIZE);
  txt_name.text = row.video_name;
  txt_ren.text = row.show_time;
  txt_rennum.text = format(randomInt(...row.videonum));
}

/**
 * Returns a function that tells the player that a video or stream couldn't be opened. The platform first asks whether to
 * leave the game, and also reports a failure if the player stays.
 */
export const failureHandler =
  (name: string) =>
  ({ errMsg }: WechatMinigame.GeneralCallbackResult): void => {
    const isCancelled = errMsg.endsWith('cancel');
    if (!isCancelled) hub.UiToast.showToast(`${name}打开失败，请稍后再试！`);
  };

/**
 * Opens the video in the platform's channel. `onWatched` is called if the player returns after watching for a while.
 */
export function openVideo({ video_url: feedId }: VideoRow, onWatched: () => void): void {
  const onOpened = () => {
    const openTime = serverTime.now();
    const onReturn = () => {
      const watchTime = serverTime.now() - openTime;
      if (watchTime > MIN_WATCH_TIME) onWatched();
    };
    hub.miniGame.addCollageEvent(onReturn);
  };

  hub.miniGame.openChannelsActivity({
    finderUserName: AppConfig.VIDEO_CHANNEL,
    feedId,
    // The config table has no such ID, but the platform only accepts text here.
    nonceId: '',
    success: onOpened,
    fail: failureHandler('视频'),
  });
}
