/*
 * Lays out the levels page and fills it from `hub.qslManager`. The layout is separate from the
 * class because the main window builds it into its own center and passes the resulting fields to
 * `LevelPage`. `draw` keeps no state, so the window calls it again whenever progress changes.
 * Claims go out through the manager, and nothing is redrawn here when they finish.
 */
import { hub } from '../../../../hub.ts';
import { PAID_TRACK } from '../../../../services/activity/passNames.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { group, image, rich } from '../../../../ui/kit/elements/basic.ts';
import { btn } from '../../../../ui/kit/elements/buttons.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../../../ui/kit/elements/surfaces.ts';
import type { FieldsOf } from '../../../../ui/kit/layout.ts';
import { blinkHint } from '../../../widgets/blinkHint.ts';
import { claimableLevels, Track } from '../track/levels.ts';
import { passTrack } from '../track/PassTrack.ts';
import { showDaysLeft } from './daysTip.ts';

const ACTION_BUTTON = { size: [250, 72], fontSize: 32 } as const;
/**
 * Shown on the track and also as the message when a player with the paid track has nothing to
 * claim.
 */
const LEVEL_UP_HINT = '完成任务提升等级可继续领奖';
/** Sent instead of a level's id to claim the rewards of all levels. */
const ALL_LEVELS = 0;

/** The page with the season's levels, as wide as the screen allows. */
export const levelPage = group(
  { edge: { left: 0, right: 0 } },
  {
    'track@PassTrack': passTrack({
      at: [0, 52],
      size: [1010, 456],
      edge: { left: 5, right: 5 },
      paid: PAID_TRACK,
      endsBeside: true,
    }),
    levelTip: darkPanel(
      { at: [-345, -236], size: [300, 50], edge: { left: 15 }, radius: 24 },
      { 'lb_specicalTips@RichText': rich('', { fontSize: 22 }) },
    ),
    actions: autoLayout(
      { at: [505, -236], anchor: [1, 0.5], size: [10, 72], edge: { right: 5 }, layout: { spacingX: 20 } },
      {
        'btn_buy_card@': btn(`解锁${PAID_TRACK}`, { ...ACTION_BUTTON, color: 'jade' }),
        'btn_getAll@': btn('一键领取', ACTION_BUTTON, {
          'levelFinger@': image('art://hand-pointing', { at: [96, -28], size: [72, 72] }),
        }),
      },
    ),
  },
);

/** Shows the season's levels with their rewards. */
export class LevelPage {
  constructor(private readonly form: FieldsOf<typeof levelPage>) {
    UIEventListener.Get(form.btn_buy_card).Click(() => hub.qslManager.showBuyUI());
    UIEventListener.Get(form.btn_getAll).Click(() => this.claimAll());
  }

  draw(): void {
    const { qslManager } = hub;
    const { levels, isBuy, user } = qslManager;
    const { track, btn_buy_card, btn_getAll, levelFinger, lb_specicalTips } = this.form;

    track.show({
      levels,
      playerLevel: user.user_lv,
      isPaid: isBuy,
      hasLevelLocks: true,
      hints: { buy: `解锁${PAID_TRACK}后可领取奖励`, play: LEVEL_UP_HINT },
      // Claims one level on one track; `claimAll` uses the same request with id 0 and both tracks.
      claim: ({ id }, trackType) => void qslManager.getSeasonReward(id, trackType),
    });

    btn_buy_card.active = !!qslManager.currGoodsInfo && !isBuy;
    // Without the paid track the button stays even when every free reward is claimed, since
    // pressing it then advertises that track. With it, the button goes once everything is claimed.
    btn_getAll.active = !isBuy || !qslManager.isGetAllLevelReward();
    blinkHint(levelFinger, qslManager.canShowFingerAnim('levelfinger'));
    showDaysLeft(lb_specicalTips);
  }

  private claimAll(): void {
    const { qslManager } = hub;
    // The hint ends at the first press, even if there turns out to be nothing to claim.
    qslManager.setAnimFinger('levelfinger');
    blinkHint(this.form.levelFinger, false);
    // Checked locally first, so a press with nothing claimable gets an explanation instead of a
    // request.
    if (claimableLevels(qslManager.levels).length) void qslManager.getSeasonReward(ALL_LEVELS, Track.BOTH);
    else hub.UiToast.showToast(qslManager.isBuy ? LEVEL_UP_HINT : `购买${PAID_TRACK}，可解锁更多奖励`);
  }
}
