import { bundle } from '../../engine/assets/bundles.ts';
import { registerPictures } from '../../engine/assets/pictures.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';
import './headFrames.ts';
import './roleFigures.ts';

registerForms('hall_main', {
  UiHallMain: { layer: LAYER.hall, showMask: false },
  // The news bar is below all windows that cover the hall, so that they cover the news, too.
  UiMarquee: { layer: LAYER.hall + 0.5, showMask: false },
});
bundle('hall_main', () => import('./windows.ts'));

/** Pictures that configuration tables refer to. */
registerPictures({
  'resources://bigImg/*': (name) => `art://${name}`,
  'hall_icon://*': (name) => `art://${name}`,
});
