import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { c10ttlSetting, settingLayout } from '../../shared/c10ttlSetting.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    mjxxlSetting: mjxxlSetting;
  }
}

@window('ui_mjxxl://mjxxlSetting', settingLayout)
export class mjxxlSetting extends c10ttlSetting {}
