import { AppConfig } from '../../core/config/AppConfig.ts';
import { showNoReply } from '../../core/tools/errorMessages.ts';
import type { Node } from '../../engine/Node.ts';
import { Label } from '../../engine/widgets/Label.ts';
import type { Layout } from '../../engine/widgets/Layout.ts';
import type { ScrollView } from '../../engine/widgets/ScrollView.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import type { UiFrmBase } from '../forms/UiFrmBase.ts';
import { text } from '../kit/elements/basic.ts';
import { autoLayout } from '../kit/elements/rows.ts';
import { scroll } from '../kit/elements/scroll.ts';
import type { NodeProps } from '../kit/layout.ts';

export interface Rule {
  title?: string;
  /** Address of a text. Without it, `text` is shown. */
  url?: string;
  text?: string;
}

/**
 * The scroll view for a rule text. `RuleColumn` fills `label_content` with a copy of `label_item` for each paragraph.
 */
export const ruleScroll = (place: NodeProps & { size: readonly [number, number] }) =>
  scroll(place, {
    'label_item@Label': text('', { size: [place.size[0], 30], fit: 'wrap', align: 'left', hidden: true }),
    'label_content@Layout': autoLayout(
      { anchor: [0.5, 1], size: place.size, layout: { kind: 'column', spacingY: 14, padding: [0, 6, 0, 20] } },
      {},
    ),
  });

interface RuleForm extends UiFrmBase {
  label_item: Label;
  label_content: Layout;
}

/** Separates the paragraphs of a text. */
const SEPARATOR = '|O_o|';
/** Delay from one paragraph to the next, in seconds. */
const PARAGRAPH_DELAY = 0.01;

/** Shows a text whose paragraphs become visible one after the other, from top to bottom. */
export class RuleColumn {
  private lastRemoteUrl = '';
  private lastRemoteText = '';

  constructor(
    private readonly form: RuleForm,
    private readonly view: ScrollView,
  ) {}

  /** Loads the text and shows it, unless the window was closed or given another rule meanwhile. */
  async show(rule: Rule): Promise<void> {
    const isCurrent = this.form.trackOpening('rules');
    this.hide();
    this.view.scrollToTop();

    const text = await this.getContent(rule);
    if (isCurrent()) this.setContent(text);
  }

  hide(): void {
    this.form.label_content.node.active = false;
  }

  /**
   * Returns the text of a rule. If the rule has an address, the text is loaded from there. If that fails, the result is
   * empty and the player gets a message.
   */
  async getContent({ url, text = '' }: Rule): Promise<string> {
    if (!url) return text;

    // In an address, "{$}" stands for the id of the client's package.
    const address = url.replace('{$}', () => `${AppConfig.ApkID}`);
    if (address === this.lastRemoteUrl) return this.lastRemoteText;

    const loadedText: string | null = await hub.remoteAssetsHelper.load_res(address, '.txt');
    if (loadedText === null) {
      showNoReply();
      return '';
    }

    this.lastRemoteUrl = address;
    this.lastRemoteText = loadedText;

    return loadedText;
  }

  /** Replaces all paragraphs with those of a text. */
  setContent(text: string): void {
    const { label_content: column } = this.form;
    column.node.removeChildren();
    column.node.active = true;

    const paragraphs = text ? text.split(SEPARATOR) : [];
    for (const [index, paragraph] of paragraphs.entries()) {
      const delay = PARAGRAPH_DELAY * (index + 1);
      this.addParagraph(paragraph, delay);
    }

    column.arrange();
    transformOf(this.view.content!).height = transformOf(column.node).height;
  }

  /** Adds a paragraph that becomes visible after `delay` seconds. */
  private addParagraph(text: string, delay: number): void {
    const { label_content: column, label_item: template } = this.form;
    const paragraph: Node = column.node.add(template.node.copy());
    paragraph.component(Label)!.text = text;
    paragraph.active = true;

    // At first, the paragraph is transparent instead of hidden, so that it already takes up its space.
    paragraph.opacity = 0;
    const show = () => {
      paragraph.opacity = 255;
    };
    this.form.scheduleOnce(show, delay);
  }
}
