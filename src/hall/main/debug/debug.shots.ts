/*
 * Prepares the log panel for a picture. Recording starts before the panel has loaded, so the
 * sample lines wait for `logView`, which is null until then.
 */
import { enterHall, waitUntil } from '../../../demo/enterHall.ts';
import { log } from '../../../engine/log.ts';
import { hub } from '../../../hub.ts';

export const shots = {
  uiConsole: async () => {
    await enterHall();
    hub.vConsole.show();
    await waitUntil(() => hub.vConsole.logView);
    log.warn('room', { room_id: 1001, players: [1, 2] });
    log.error('picture', 'art://nothing', 'could not be loaded');
    console.info('执行命令:', 'state');
    console.log('对局开始'.repeat(40));
    hub.vConsole.logView!.onShowBtnClick();
  },
};
