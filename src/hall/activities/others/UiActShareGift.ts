import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { group } from '../../../ui/kit/elements/basic.ts';
import { emptyNote } from '../../../ui/kit/elements/emptyNote.ts';
import { PAGE_SIZE } from '../../../ui/rules/activityPage.ts';
import { activityFormOf } from '../base/ActivityForm.ts';

const page = group({ size: PAGE_SIZE }, { empty: emptyNote('敬请期待') });

/** Gifts for sharing; there are none yet. */
@window('ui_act://prefab/uiactsharegift', page, 'UiActShareGift')
export class UiActShareGift extends activityFormOf(page) {}
