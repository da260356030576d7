/*
 * Sets up hall popups in a fixed state, with one function for each window or state to show. The
 * functions enter the hall or open a form above it, then put config, texts and events directly
 * into place instead of waiting for a player's input.
 */
import { D } from '../../../core/config/D.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { enterHall, overHall } from '../../../demo/enterHall.ts';
import { openForm } from '../../../demo/shots.ts';
import { hub } from '../../../hub.ts';

/**
 * Opens the window in which the player chooses how many of an item to buy. It also offers one for free for watching an
 * advertisement.
 */
async function openMultiBuy(count: number): Promise<void> {
  await enterHall();
  const detail = { ret: 1, act_id: 9, act_type: 1, act_data: '{"ad_id":602}' };
  // Replaced before the form opens, so that a lookup made while it opens gets this detail.
  hub.activityService.getActiveDetail = async () => detail;
  const form = (await openForm('UiMulitBuy', { goodsid: 304, act_id: 9 }))!;
  // The count goes in as text, as if typed. parseQuantity accepts 99 without a message, while 100
  // would add one.
  form.editbox.ended.emit(`${count}`);
}

async function loadPhoto(): Promise<{ tempFilePath: string; size: number; file: Blob }> {
  const file = await (await fetch('/art/hall-day.webp')).blob();
  return { tempFilePath: 'picture.jpg', size: file.size, file };
}

export const shots = {
  UiMulitBuy: () => openMultiBuy(99),
  UigpsTip: async () => {
    await enterHall();
    await openForm('UigpsTip');
    const tip = hub.uiManager.get_loaded_ui('UigpsTip')!;
    tip.setBtnText('去设置', '取消');
    tip.setMessage('您暂未开启定位功能权限，是否前往设置进行授权？');
  },
  uiAdvertisingPopup: async () => {
    await enterHall();
    // Set before the popup opens, because it reads this row while loading. Target 0 schedules no
    // automatic opening, so the picture stays.
    D.Client_Config[4] = { globalString: 'art://hall-day', globalInt32: 0 };
    await openForm('uiAdvertisingPopup');
  },
  filledFeedback: async () => {
    const form = (await overHall('UiHallFeedback')())!;
    // Six copies of 25 characters make a text of 150.
    form.inputInfo.text = '对局中切换到后台再回来，牌桌上的牌偶尔会停住几秒。'.repeat(6);
    form.inputPhone.text = 'player@example.com';
    eventMananger.sendEvent(EventName.on_feedback_add_picture, 0, [await loadPhoto(), await loadPhoto()]);
  },
  feedbackThanks: async () => {
    const form = (await overHall('UiHallFeedback')())!;
    form.lost.text = '有1张图片没有上传成功';
    form.toast.active = true;
  },
};
