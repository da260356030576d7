import { openForm } from '../../demo/shots.ts';
import { hub } from '../../hub.ts';

export const shots = {
  UiHallTip: () =>
    hub.uiManager.getUiFrm('UiHallTip', (tip) => {
      tip.show();
      tip.setMessage('您的金币不足，无法进入<color=#C2352A>高级场</c>，是否前往商城补充金币？', true);
      tip.setBtnText('立即前往', '再想想', 5);
    }),
  UiToast: () => openForm('UiToast', '奖励已放入背包', 9),
  UiWaiting: () => openForm('UiWaiting', '登录中，请稍后...', 9),
};
