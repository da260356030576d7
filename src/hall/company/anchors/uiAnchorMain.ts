/*
 * Shows a menu of three cards, each of which is one button. The tournament card navigates and
 * closes the menu at once. The hunt and fan club cards go through replaceWith, which waits for the
 * opening to report success and closes the menu only then. Both share one OneAtATime, so their
 * openings are coordinated with each other and not just with repeated taps on the same card.
 */
import { SCENE_TYPE } from '../../../core/constants/SCENE_TYPE.ts';
import { navTo } from '../../../core/tools/navigation.ts';
import { OneAtATime } from '../../../core/tools/OneAtATime.ts';
import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { element, image, text, title } from '../../../ui/kit/elements/basic.ts';
import { closeBtn, pictureBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { row } from '../../../ui/kit/elements/rows.ts';
import { addKids, type Element } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { type CardColors, cardSkin } from '../../main/cardSkin.ts';
import { openClubs } from './clubs/openClubs.ts';

const CARD_SIZE = [270, 370] as const;

interface MenuCard {
  name: string;
  words: string;
  picture: string;
  colors: CardColors;
}

/** Card in the streamers' menu that acts as a single button. */
function menuCard({ name, words, picture, colors }: MenuCard): Element<'Button' | 'Sprite' | 'UITransform'> {
  const place = { size: CARD_SIZE };
  const background = pictureBtn(cardSkin(colors, ...CARD_SIZE, 130), place);
  // Pictures whose names start with "game-" get a wider box. For example, game-trophy is drawn at
  // 212 by 180, and item-crosshair at 164 by 164.
  const isWidePicture = picture.startsWith('game-');

  return element<'Button' | 'Sprite'>(place, (node) => {
    // Puts the button and its skin on the card's own node rather than on a child, which makes the
    // whole card one tap target. The picture and the texts are added afterwards as its children.
    background.build(node);
    addKids(node, {
      picture: image(`art://${picture}`, { at: [0, 52], size: isWidePicture ? [212, 180] : [164, 164] }),
      name: title(name, { at: [0, -102], fontSize: 36, outline: colors[3] }),
      words: text(words, { at: [0, -148], fontSize: 20, color: INK.cream }),
    });
  });
}

const layout = dialog(
  { size: [960, 530], title: '主播专区' },
  {
    ways: row(
      { at: [0, -31], gap: 24 },
      {
        'btn_anchorMatch@': menuCard({
          name: '主播赛',
          words: '输入邀请码，同场竞技',
          picture: 'game-trophy',
          colors: ['#FFE79A', '#F2A830', '#B4600E', '#5E2A06'],
        }),
        'btn_snipeAnchor@': menuCard({
          name: '主播狙击',
          words: '坐到主播对面，赢下一局',
          picture: 'item-crosshair',
          colors: ['#FFC08A', '#EE6A3A', '#B0291E', '#5E0B18'],
        }),
        'btn_fansClub@': menuCard({
          name: '粉丝团',
          words: '戴上灯牌，看主播的大牌',
          picture: 'game-friends',
          colors: ['#D9B4FF', '#9A5CE0', '#5A2CA6', '#341566'],
        }),
      },
    ),
    'btnclose@': closeBtn(),
  },
);

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiAnchorMain: uiAnchorMain;
  }
}

/** The id of the row in `systemUI` that opens the tournaments. */
const TOURNAMENTS = 7005;

/**
 * The streamers' menu. It leads to their tournaments, to their fan clubs, and to a list of streamers whom the player
 * can try to beat at the table.
 */
@window('hall_anchors://uiAnchorMain', layout)
export class uiAnchorMain extends formOf(layout) {
  private readonly requests = new OneAtATime();

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_anchorMatch).Click(() => {
      // The result of navTo isn't used, so unlike with the other two cards, the menu closes
      // without knowing whether the tournaments opened.
      navTo(TOURNAMENTS);
      this.hide();
    });

    // The inner arrow function keeps this bound for openHunt. The function openClubs doesn't
    // belong to the class and can be passed directly.
    UIEventListener.Get(this.btn_snipeAnchor).Click(() => void this.replaceWith(() => this.openHunt()));
    UIEventListener.Get(this.btn_fansClub).Click(() => void this.replaceWith(openClubs));
  }

  private async openHunt(): Promise<boolean> {
    // The result doubles as the success flag for replaceWith. If the hunt isn't available, the
    // player sees the toast and the menu stays open for another choice.
    const isAvailable = await withWaitingOverlay(hub.activityManager.checkActiveShow(SCENE_TYPE.STREAMER_HUNT));
    if (!isAvailable) hub.UiToast.showToast('功能暂未开放,尽请期待!');
    return isAvailable;
  }

  /** Opens a window from the streamers' menu, and closes the menu if that worked. */
  private async replaceWith(openWindow: () => Promise<boolean>): Promise<void> {
    // Has to be taken before the await, because it ties this request to the current opening of the
    // menu. Otherwise a late answer could close a menu that the player has since closed and opened
    // again.
    const isCurrent = this.trackOpening();
    const isOpen = await this.requests.run(openWindow);
    if (isOpen && isCurrent()) this.hide();
  }
}
