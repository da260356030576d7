import type { ActivityDetail } from '../../../core/wire/hall/activities.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { group } from '../../../ui/kit/elements/basic.ts';
import { emptyNote } from '../../../ui/kit/elements/emptyNote.ts';
import { PAGE_SIZE } from '../../../ui/rules/activityPage.ts';
import { activityFormOf } from '../base/ActivityForm.ts';

const page = group({ size: PAGE_SIZE }, { empty: emptyNote('敬请期待') });

/** Gifts for sharing. There are none yet, so the server may send no data for them. */
@window('ui_act://prefab/uiactsharegift', page, 'UiActShareGift')
export class UiActShareGift extends activityFormOf(page) {
  protected override async fetchDetails(): Promise<ActivityDetail | null | undefined> {
    const detail = await super.fetchDetails();
    return detail && { ...detail, act_data: detail.act_data || '{}' };
  }
}
