/*
 * Defines one sign-in window per entry of a table of skins, all with the same form class and the
 * same page. A skin supplies the title, background, picture and day notes. The loop at the end
 * pairs each skin with its own subclass of `SevenSignIn` and wraps the shared page in that skin's
 * background. All this happens while the module loads.
 */
import { ActiveType } from '../../../core/constants/ActiveType.ts';
import { ActC10ttlUiConfig } from '../../../core/constants/activityWindows.ts';
import { registerAssets } from '../../../engine/assets/assets.ts';
import { share_type } from '../../../net/share/SharePointType.ts';
import { card } from '../../../ui/kit/elements/surfaces.ts';
import { PAGE_SIZE } from '../../../ui/rules/activityPage.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../gifts/base/giftPage.ts';
import { SevenSignIn, type Skin, sevenDaysPage } from './SevenSignIn.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiActSevenSignIn: SevenSignIn;
    UiActSevenSignInGQ: SevenSignIn;
    UiActSevenSignInYD: SevenSignIn;
    UiActSevenSignInCJ: SevenSignIn;
    uiactsevensigninUserBack: SevenSignIn;
  }
}

/**
 * The keys are values of `DayState` in `sevenDays.ts`. "makeUp" has no note here.
 */
const DAY_NOTES = { locked: '未解锁', open: '未领取', claimed: '已领取', missed: '已过期' };

const SKINS: Record<string, Skin> = {
  UiActSevenSignIn: {
    title: '七日签到',
    ground: { color: 'lake', motif: 'flowers' },
    art: 'rabbit-happy',
    notes: {},
    phoneShare: share_type.type_12,
    ignoresMissedDays: true,
  },
  UiActSevenSignInGQ: {
    title: '欢乐签到',
    ground: { color: 'bamboo', motif: 'petals' },
    art: 'rabbit-greeting',
    notes: DAY_NOTES,
  },
  UiActSevenSignInYD: {
    title: '新年签到',
    ground: { color: 'indigo', motif: 'stars' },
    art: 'panda-happy',
    notes: DAY_NOTES,
  },
  UiActSevenSignInCJ: {
    title: '春节签到',
    ground: { color: 'ruby', motif: 'clouds' },
    art: 'cat-cheering',
    notes: { locked: '待签' },
  },
  uiactsevensigninUserBack: {
    title: '回归签到',
    ground: { color: 'dusk', motif: 'waves' },
    art: 'fox-greeting',
    notes: { ...DAY_NOTES, open: '可领取' },
    usesPlainNumbers: true,
    hostedAt: 'ui_act://uiactsevensigninUserBack',
  },
  c10ttlSevenSignin: {
    title: '凑十签到',
    ground: { color: 'jade', motif: 'squares' },
    art: 'game-ten',
    notes: DAY_NOTES,
    claimedMessage: '您已经领取了奖励',
    alwaysShowsPopup: true,
    listsItems: true,
    hostedAt: ActC10ttlUiConfig[ActiveType.ActTypeSevenSignInGQ]!.prefabPath,
  },
};

/** Puts the page on the background of its window. */
function addBackground({ title, ground, art }: Skin) {
  // All sizes derive from `PAGE_SIZE`: the paper is 24 wider and 10 higher than the page and
  // shares its position `at`, so the two must move together.
  const [width, height] = PAGE_SIZE;
  const at = [0, -42] as const;
  return giftPage(
    { size: [width + 64, height + 120], light: [-300, 230], ...ground },
    {
      figure: pulsingPicture(art, { at: [-316, 240], size: [180, 180] }),
      title: offerTitle(title, ground.color, { at: [0, 262], fontSize: 50 }),
      paper: card({ at, size: [width + 24, height + 10] }, {}),
      page: { ...sevenDaysPage, place: { size: PAGE_SIZE, at } },
    },
  );
}

// `skin` is a new binding in each pass, so every subclass keeps its own skin.
for (const [name, skin] of Object.entries(SKINS)) {
  const form = class extends SevenSignIn {
    protected readonly skin = skin;
  };
  // Registers the bare page, without the background that the window gets below.
  if (skin.hostedAt) registerAssets('prefab', { [skin.hostedAt]: sevenDaysPage });
  giftWindow(`hall_signin://${name}`, addBackground(skin))(form);
}
