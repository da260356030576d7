/*
 * Defines the screenshots of the preview window: a bare table, a table with a win, discard or call
 * effect, and a hall scene. `preview` returns a function, so nothing opens until a shot runs.
 */
import { D } from '../../../core/config/D.ts';
import { kOrnamentType } from '../../../core/constants/dress.ts';
import { enterHall } from '../../../demo/enterHall.ts';
import { openForm } from '../../../demo/shots.ts';
import { clock } from '../../../engine/clock.ts';
import type { PreviewMeta } from './uiTablePreview.ts';

const { EFFECT_HU, EFFECT_OUT_CARD, EFFECT_GO_CARD, HALL_SCENE } = kOrnamentType;

const preview = (meta: PreviewMeta) => async () => {
  await enterHall();
  await openForm('uiTablePreview', 0, meta);
  await new Promise<void>((done) => clock.after(700, done));
};

const deskName = 'desk_Node_default';

export const shots = {
  previewDesk: preview({ deskName: 'desk_Node_rouge' }),
  previewWin: preview({ deskName, subtype: EFFECT_HU, hupaiName: 'ParticleEffect1_fire' }),
  previewDiscard: preview({ deskName, subtype: EFFECT_OUT_CARD, hupaiName: 'eff_dachuguang_600002' }),
  previewCall: preview({ deskName, subtype: EFFECT_GO_CARD, xingpai: 'chipengganghu_petal' }),
  // `hupaiName` takes the row's whole `dressPrefab`, because the window splits it at the comma to
  // decide whether the switch between night and day appears.
  previewScene: async () => {
    await enterHall();
    const { dressPreview, dressPrefab } = D.itemDress[800000]!;
    const meta = { deskName: `${dressPreview}hall-day`, hupaiName: dressPrefab, subtype: HALL_SCENE, dressid: 800000 };
    await openForm('uiTablePreview', 3, meta);
  },
};
