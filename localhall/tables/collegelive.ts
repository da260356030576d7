import type { TableRows } from '../resources.ts';

/** The live streams of the teaching hall. The last one is the operator's own. */
export const collegelive: TableRows<'collegelive'> = {
  id: 'id',
  rows: [
    { id: 1, live_name: '新手陪练课', liveimg_url: 'school://panda', live_openid: ['1'] },
    { id: 2, live_name: '高手对局讲解', liveimg_url: 'school://fox', live_openid: ['streamer-1', 'streamer-2'] },
    { id: 3, live_name: '官方直播间', liveimg_url: 'school://cat' },
  ],
};
