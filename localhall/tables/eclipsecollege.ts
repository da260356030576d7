/*
 * Lists the teaching hall's videos, each built by one helper that derives the addresses from the
 * id and the cover name.
 */
import type { TableRows } from '../resources.ts';

const video = (videoId: number, video_name: string, show_time: string, cover: string, viewers: [number, number]) => ({
  videoId,
  video_name,
  show_time,
  videoimg_url: `school://${cover}`,
  videonum: viewers,
  video_url: `lesson-${videoId}`,
});

/** The videos of the teaching hall. */
export const eclipsecollege: TableRows<'eclipsecollege'> = {
  id: 'videoId',
  rows: [
    video(1, '三分钟认全麻将牌', '03:12', 'tiles', [86_000, 92_000]),
    video(2, '起手牌怎么理', '04:05', 'sorting', [42_000, 48_000]),
    video(3, '什么时候该碰', '05:30', 'claims', [31_000, 36_000]),
    video(4, '听牌的几种样子', '06:18', 'waiting', [27_000, 30_000]),
    video(5, '危险牌这样打', '05:46', 'danger', [12_000, 15_000]),
    video(6, '一把清一色的诞生', '07:20', 'flush', [9000, 9900]),
  ],
};
