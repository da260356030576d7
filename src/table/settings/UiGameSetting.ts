/*
 * Builds the settings window at the table. Its three pages share one group in the layout, and the
 * chosen tab decides which of them shows. A tab change reaches `showPage` through the toggle
 * group's event, while `reload` calls it directly for the first tab. The list of pages is filled
 * in `init`, so the other methods have nothing to work on before that.
 */
import type { Node } from '../../engine/Node.ts';
import { BaseSettingPage } from '../../hall/me/settings/BaseSettingPage.ts';
import { generalPage } from '../../hall/me/settings/generalPage.ts';
import { equipPage, MjEquipPage } from '../../hall/me/settings/MjEquipPage.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../ui/forms/UiFrmBase.ts';
import { group } from '../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../ui/kit/elements/buttons.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import { tabs } from '../../ui/kit/elements/inputs.ts';
import { AudioSettingPage, voicePage } from './AudioSettingPage.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    UiGameSetting: UiGameSetting;
  }
}

const layout = dialog(
  { size: [1094, 604], title: '设置' },
  {
    'togGroup@ToggleContainer': tabs(['常规设置', '桌面牌面', '语音设置'], {
      at: [-430, 92],
      tab: [172, 70],
      upright: true,
    }),
    'content@': group(
      { at: [98, -30] },
      {
        'generalNode@': generalPage(['music', 'sound', 'chupai', 'chupaifangda', 'fangyan', 'hupaizhendong']),
        'equipNode@': equipPage({ hasFaces: true }),
        'voiceNode@': voicePage(),
      },
    ),
    'btnClose@': closeBtn(),
  },
);

/** Settings at the table, on three pages: general ones, skins, and sound. */
@window('ui_game_base://UiGameSetting', layout)
export class UiGameSetting extends formOf(layout) {
  /** The pages in the order of their tabs. */
  private pages: { show(): void; hide(): void; renew?(): void }[] = [];

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;

    this.pages = [
      new BaseSettingPage(this.generalNode),
      new MjEquipPage(this.equipNode),
      new AudioSettingPage(this.voiceNode),
    ];
    this.togGroup.chosen.on((_toggle, tab) => {
      this.showPage(tab);
    });
  }

  override reload(): void {
    // The silent choice only sets the tab; the explicit call below brings up its page, even if
    // that tab was already chosen.
    this.togGroup.chooseSilently(0);
    this.showPage(0);
  }

  override renew(): void {
    for (const page of this.pages) page.renew?.();
  }

  private showPage(tab: number): void {
    // Hiding all pages, even the requested one, means that the current page needn't be remembered.
    for (const page of this.pages) page.hide();
    this.pages[tab]!.show();
  }

  // Hiding the pages removes their listeners.
  override onPlayHideEnd(): void {
    for (const page of this.pages) page.hide();
  }

  override onDestroy(): void {
    // Covers a window that is destroyed while a page is still showing. After a normal close, this
    // hides each page a second time, so `hide()` has to tolerate that.
    for (const page of this.pages) page.hide();
    super.onDestroy();
  }
}
