/*
 * Shows a festive screen with large buttons for the activities of one scene, and a button for the
 * summoning event. `draw` hands the scene from the details to the button bar and starts
 * `loadEntries`, which asks for the scene's activities and then updates the note and the lights.
 * The loaded list is kept in `list`, because closing the window needs it to decide whether the red
 * dot can go.
 */
import { globalData } from '../../../../core/state/GlobalData.ts';
import type { ActivityEntry } from '../../../../core/wire/hall/activities.ts';
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../../ui/forms/showForm.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { narrowNote } from '../../../../ui/kit/elements/answerNote.ts';
import { group, image, withComponent } from '../../../../ui/kit/elements/basic.ts';
import { btn } from '../../../../ui/kit/elements/buttons.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { ActivityBtnEnter_ActCollection } from '../../bars/ActivityBtnEnter_ActCollection.ts';
import { activityFormOf } from '../../base/ActivityForm.ts';
import { periodText } from '../frame/period.ts';
import { gameScreen, slideInTopBar } from '../frame/stage.ts';

/**
 * Makes the component's name known as a kind, so that the layout can use it in `bar@` with the
 * right type.
 */
declare module '../../../../ui/kit/layout.ts' {
  interface Kinds {
    ActivityBtnEnter_ActCollection: ActivityBtnEnter_ActCollection;
  }
}

/** Positions of the large buttons, below the string of lanterns. */
const POSITIONS = [
  [-320, -20],
  [0, -60],
  [320, -20],
] as const;

/**
 * A glow and a button place with the same number share an entry of `POSITIONS`, so each light
 * stays with its button if a position is changed.
 */
const layout = gameScreen('花灯节', 'art://hall-night', {
  string: image('art://scene-lantern-string', { at: [0, 190] }),
  'middle@': group(
    {},
    {
      'glow0@': image('art://light-glow', { at: POSITIONS[0], size: [300, 300], hidden: true }),
      'glow1@': image('art://light-glow', { at: POSITIONS[1], size: [300, 300], hidden: true }),
      'glow2@': image('art://light-glow', { at: POSITIONS[2], size: [300, 300], hidden: true }),
      'pos0@': group({ at: POSITIONS[0] }, {}),
      'pos1@': group({ at: POSITIONS[1] }, {}),
      'pos2@': group({ at: POSITIONS[2] }, {}),
      'bar@ActivityBtnEnter_ActCollection': withComponent(
        group({}, {}),
        'ActivityBtnEnter_ActCollection',
        ActivityBtnEnter_ActCollection,
      ),
    },
  ),
  'note@AnswerNote': narrowNote('活动即将开始，敬请期待', { at: [0, -40], fontSize: 30, color: INK.cream }),
  'btn_summon@': btn('装扮召唤', { at: [500, -290], size: [220, 76], color: 'red' }),
});

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActHolidayCollection: uiActHolidayCollection;
  }
}

export interface HolidayData {
  /** The scene whose activities are collected here, a value of `SCENE_TYPE`. */
  scene_id: number;
  /** Which window shows the activities, by default 1: see `ACTIVITY_KINDS`. */
  uistyle?: number;
}

/** A window with large buttons that open the activities of a holiday. */
@window('hall_collections://uiActHolidayCollection', layout)
export class uiActHolidayCollection extends activityFormOf(layout) {
  declare currDetailData: HolidayData;
  /** The activities of the holiday; null until they have been loaded. */
  private list: ActivityEntry[] | null = null;

  override init(node: Node): void {
    super.init(node);
    // In the same order as the glows, which are lit from the first one on.
    this.bar.posArr = [this.pos0, this.pos1, this.pos2];
    this.note.retried.on(() => void this.refresh());
    UIEventListener.Get(this.btn_summon).Click(() => {
      // The result serves both as the check and as the parameter of the form that is opened.
      const summon = globalData.dressSummon_IsOpen();
      if (summon) showForm('uipanicsummon', summon);
      else hub.UiToast.showToast('召唤活动已结束');
    });
  }

  override onPlayShowEnd(): void {
    slideInTopBar(this.top);
  }

  override onPlayHideEnd(): void {
    // Without a loaded list this is undefined, which looks like "no rewards". The next line
    // therefore checks `list` too, so that a failed request doesn't clear the red dot.
    const hasOpenRewards = this.list?.some(({ act_id }) => hub.redPointHelper.actCount(act_id));
    if (this.list && !hasOpenRewards) this.setRedDotCount(0);
    super.onPlayHideEnd();
  }

  protected override draw({ scene_id }: HolidayData): void {
    this.actTime.text = periodText(this.currActiveData!, 'MM.dd');
    this.bar.scene_type = scene_id;
    // Without a scene there is nothing to ask for, so the note and the lights stay as they are.
    if (scene_id) void this.loadEntries(scene_id);
  }

  private async loadEntries(scene: number): Promise<void> {
    // Taken before the request, so that an answer that arrives after this opening has ended is
    // dropped below.
    const isCurrent = this.trackOpening();
    const list = await hub.activityManager.checkStaticActive(scene);
    if (!isCurrent()) return;

    // If the request fails, the activities that were loaded before stay.
    if (list) this.list = list;
    // Counts the kept list, not the answer. If a request fails after two activities were loaded,
    // the note gets "failed" together with 2.
    const count = this.list?.length ?? 0;
    this.note.showState(list ? 'loaded' : 'failed', count);

    // A light behind each activity's button.
    const glows = [this.glow0, this.glow1, this.glow2];
    // Two activities light the first two glows; three or more light them all.
    for (const [index, glow] of glows.entries()) glow.active = index < count;
  }
}
