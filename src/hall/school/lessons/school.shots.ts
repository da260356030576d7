/*
 * Defines named scenes of the school windows, each an async function that brings one window into a
 * ready state. The teaching hall scenes enter the hall first, while the others fetch or open their
 * form directly and fill it with sample content.
 */
import { enterHall, overHall } from '../../../demo/enterHall.ts';
import { openForm } from '../../../demo/shots.ts';
import { hub } from '../../../hub.ts';

/** Opens this page of the teaching hall for a player who has finished the first and the third lesson. */
const openTab = (at: number) => async () => {
  await enterHall();
  // Replaced before the form opens, because `reload` asks for the progress as soon as the window
  // shows.
  hub.guidemanager.getGuideProgress = async () => ({ ret: 1, err_id: 0, finishType: [3, 1] });
  await openForm('uiGuide');
  hub.uiManager.get_loaded_ui('uiGuide')!.tabMenu.toggles[at]!.isChecked = true;
};

export const shots = {
  school: overHall('uiGuide'),
  schoolLessons: openTab(0),
  schoolLives: openTab(2),
  uiAdvanceGuide: async () => {
    const form = await hub.uiManager.getUiFrmPromise('uiAdvanceGuide');
    const icon = 'art://game-mahjong';
    // Set before `show`, since `reload` builds the rows from this array.
    form!.lessons = ['清一色', '碰碰胡', '七对', '杠上开花', '海底捞月'].map((name) => ({ name, icon }));
    form!.show(true);
  },
  uiGuidePic: async () => {
    const form = await hub.uiManager.getUiFrmPromise('uiGuidePic');
    form!.showUiGuidePic(['art://banner-newgame', 'art://banner-tournament']);
  },
  uiGuidelTip: async () => {
    await openForm('uiGuidelTip');
    const tip = hub.uiManager.get_loaded_ui('uiGuidelTip')!;
    tip.setMessage('这一课学完了，接下来想做什么？');
    tip.setBtnText('下一课', '回大厅', '再看一遍');
  },
};
