/*
 * Opens the news bar with a sample announcement of kind 6.
 */
import { D } from '../../../core/config/D.ts';
import { openForm } from '../../../demo/shots.ts';
import { hub } from '../../../hub.ts';

export const shots = {
  UiMarquee: async () => {
    D.marquee = { 1: { id: 1, text1: '恭喜 {$} 在{$}打出{$}，赢得 {$} 金币，手气真旺！' } };
    D.gameInfo = { 4041: { name: '血战到底' } } as never;
    hub.marqueeManager.marqueeArray.push({ id: 1, mtype: 6, attr: ['云淡风轻', 4041, '清一色', 88_000] });
    await openForm('UiMarquee');
    // Showing the bar doesn't start its text. The queue must be filled before this call.
    hub.uiManager.get_loaded_ui('UiMarquee')!.setData();
  },
};
