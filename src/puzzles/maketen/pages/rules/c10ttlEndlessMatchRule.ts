import { D } from '../../../../core/config/D.ts';
import type { Node } from '../../../../engine/Node.ts';
import { showFitted } from '../../../../hall/widgets/showFitted.ts';
import { showHelp } from '../../../../hall/widgets/showHelp.ts';
import { hub } from '../../../../hub.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../../ui/forms/UiFrmBase.ts';
import { image, text } from '../../../../ui/kit/elements/basic.ts';
import { btn, closeBtn, roundBtn } from '../../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../../ui/kit/elements/dialog.ts';
import { tray } from '../../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { ENDLESS_ROW } from '../../levels.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlEndlessMatchRule: c10ttlEndlessMatchRule;
  }
}
declare module '../../levels.ts' {
  interface LevelRow {
    /** Pictures that explain it, and what is said below each. */
    rule_img?: string[] | null;
    rule_img_des?: string[] | null;
  }
}

const RULES = 8017;
const PICTURE = [420, 240] as const;

const layout = dialog(
  { size: [820, 560], title: '无尽对战' },
  {
    frame: tray({ at: [0, 42], size: [560, 290] }, { 'picture@Sprite': image(null, { size: PICTURE }) }),
    'words@Label': text('', { at: [0, -142], size: [640, 70], fit: 'wrap', font: 'text', fontSize: 25, weight: 700 }),
    'page@Label': text('', { at: [0, -206], font: 'text', fontSize: 20, color: INK.second }),
    'btn_left@': roundBtn('art://glyph-arrow-left', { at: [-342, 42], size: [64, 64] }),
    'btn_right@': roundBtn('art://glyph-arrow-right', { at: [342, 42], size: [64, 64] }),
    'btn_rule@': btn('详细规则', { at: [290, -212], size: [170, 54], fontSize: 24, color: 'jade' }),
    'btnClose@': closeBtn(),
  },
);

/** The endless game in pictures. */
@window('ui_c10pages://c10ttlEndlessMatchRule', layout)
export class c10ttlEndlessMatchRule extends formOf(layout) {
  private at = 0;

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_left).Click(() => this.showPage(this.at - 1));
    UIEventListener.Get(this.btn_right).Click(() => this.showPage(this.at + 1));
    UIEventListener.Get(this.btn_rule).Click(() => {
      this.hide();
      showHelp(RULES);
    });
  }

  private get pictures(): readonly string[] {
    return D.levelConfig[ENDLESS_ROW]?.rule_img ?? [];
  }

  override reload(): void {
    if (this.pictures.length) {
      this.showPage(0);
      return;
    }
    hub.UiToast.showToast(`c10ttl:${D.levelConfig[ENDLESS_ROW]?.levelName ?? ''}玩法配置没找到`);
    this.hide();
  }

  private showPage(at: number): void {
    const { pictures } = this;
    this.at = at;
    this.btn_left.active = at > 0;
    this.btn_right.active = at < pictures.length - 1;
    this.page.text = `${at + 1}/${pictures.length}`;
    this.words.text = D.levelConfig[ENDLESS_ROW]?.rule_img_des?.[at] ?? '';
    void showFitted(this.picture, pictures[at], PICTURE);
  }
}
