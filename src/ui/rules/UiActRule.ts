import { AppConfig } from '../../core/config/AppConfig.ts';
import { claim } from '../../engine/claim.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { sizeOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { window } from '../forms/UI_CONFIG.ts';
import { formOf } from '../forms/UiFrmBase.ts';
import { dim, image, screen, text } from '../kit/elements/basic.ts';
import { closeBtn } from '../kit/elements/buttons.ts';
import { beside } from '../kit/elements/closing.ts';
import { changingTitle, dialog } from '../kit/elements/dialog.ts';
import { scroll } from '../kit/elements/lists.ts';
import { live } from '../kit/elements/rows.ts';
import { panel } from '../kit/elements/surfaces.ts';

const ruleWindow = (width: number, height: number) => {
  const room = [width - 88, height - 74 - 60] as const;
  return {
    'lb_title@Label': changingTitle(height, { size: [width - 180, 56], fit: 'shrink' }),
    'scrollview@ScrollView': scroll(
      { at: [0, -31], size: room },
      {
        'label_item@Label': text('', { size: [room[0], 30], fit: 'wrap', align: 'left', hidden: true }),
        'label_content@Layout': live(
          { anchor: [0.5, 1], size: room, layout: { kind: 'column', spacingY: 14, padding: [0, 6, 0, 20] } },
          {},
        ),
      },
    ),
    'btnClose@': closeBtn(),
  };
};

const layout = dialog({ size: [960, 620], title: '' }, ruleWindow(960, 620));

/** The cat looks over its upper edge. */
const layoutCJ = screen({
  background: beside(dim()),
  root: panel({ at: [0, -30], size: [760, 540], title: '' }, ruleWindow(760, 540)),
  cat: image('art://cat-peek', { at: [-230, 280], size: [150, 99] }),
});

declare module '../forms/Forms.ts' {
  interface Forms {
    UiActRule: UiActRule;
    UiActRule_CJ: UiActRule;
  }
}

export interface Rule {
  title?: string;
  /** Address of a text; without it `text` shows. */
  url?: string;
  text?: string;
}

const PARAGRAPH = '|O_o|';

/** A title and a text of paragraphs: the rules and explanations of every feature. */
@window('ui_rules://UiActRule', layout)
export class UiActRule extends formOf(layout) {
  private lastRemoteUrl = '';
  private lastRemoteText = '';

  override reload(rule: Rule = {}): void {
    this.lb_title.text = rule.title || '规则说明';
    void this.setUi(rule);
  }

  override onPlayHideEnd(): void {
    this.label_content.node.active = false;
  }

  async setUi(rule: Rule): Promise<void> {
    const still = claim(this);
    this.label_content.node.active = false;
    this.scrollview.scrollToTop();
    const text = await this.getContent(rule);
    if (still()) this.setContent(text);
  }

  /** The address counts before the text; one that can't be read is empty. */
  async getContent({ url, text = '' }: Rule): Promise<string> {
    if (!url) return text;
    const address = url.replace('{$}', () => `${AppConfig.ApkID}`);
    if (address === this.lastRemoteUrl) return this.lastRemoteText;
    const found: string | null = await hub.remoteAssetsHelper.load_res(address, '.txt');
    if (found === null) return '';
    this.lastRemoteUrl = address;
    this.lastRemoteText = found;
    return found;
  }

  /** The paragraphs appear from top to bottom. */
  setContent(text: string): void {
    if (!this.isValid) return;
    const { node } = this.label_content;
    node.removeChildren();
    node.active = true;
    const paragraphs = text ? text.split(PARAGRAPH) : [];
    paragraphs.forEach((words, i) => {
      const paragraph = node.add(this.label_item.node.copy());
      paragraph.component(Label)!.text = words;
      paragraph.active = true;
      paragraph.opacity = 0;
      this.scheduleOnce(
        () => {
          paragraph.opacity = 255;
        },
        0.01 * (i + 1),
      );
    });
    this.label_content.arrange();
    sizeOf(this.scrollview.content!).height = sizeOf(node).height;
  }
}

@window('ui_rules://UiActRule_CJ', layoutCJ)
export class UiActRule_CJ extends UiActRule {}
