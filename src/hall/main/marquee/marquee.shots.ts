import { D } from '../../../core/config/D.ts';
import { openForm } from '../../../demo/shots.ts';
import { hub } from '../../../hub.ts';

export const shots = {
  UiMarquee: async () => {
    D.marquee = { 1: { id: 1, text1: '恭喜 {$} 在血战到底打出清一色，赢得 {$} 金币，手气真旺！' } };
    hub.marqueeManager.marqueeArray.push({ id: 1, mtype: 13, attr: ['云淡风轻', '88,000'] });
    await openForm('UiMarquee');
    hub.uiManager.get_loaded_ui('UiMarquee')!.setData();
  },
};
