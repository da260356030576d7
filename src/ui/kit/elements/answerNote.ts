import { Component } from '../../../engine/Component.ts';
import { registerClass } from '../../../engine/registry.ts';
import { Signal } from '../../../engine/Signal.ts';
import type { LabelLook } from '../../../engine/widgets/Label.ts';
import { UIEventListener } from '../../click/UIEventListener.ts';
import { buildNode, type Element, type NodeProps } from '../layout.ts';
import { element, group, lookOf, text, type With } from './basic.ts';
import { btn } from './buttons.ts';
import { emptyNote } from './emptyNote.ts';

declare module '../layout.ts' {
  interface Kinds {
    AnswerNote: AnswerNote;
  }
}

export type RequestState = 'loading' | 'loaded' | 'failed';

/** How long a request may take before the loading message appears, in seconds. */
const SLOW_REQUEST_SECONDS = 0.5;

/**
 * Note that is shown instead of requested data, if there are none, if the request has failed, or while it is running.
 */
@registerClass('AnswerNote')
export class AnswerNote extends Component {
  /** Emitted when the player wants to retry. */
  readonly retried = new Signal();
  private readonly showBusy = () => {
    this.node.child('busy')!.active = true;
  };

  /**
   * Shows the result of a request. As long as there is content, even old content, the note shows nothing. `content` is
   * the number of entries, or whether there is any content.
   */
  showState(state: RequestState, content: number | boolean): void {
    const hasContent = !!content;
    this.node.child('empty')!.active = !hasContent && state === 'loaded';
    this.node.child('lost')!.active = !hasContent && state === 'failed';

    // The loading message only appears if the request is slow.
    this.node.child('busy')!.active = false;
    this.unschedule(this.showBusy);
    if (!hasContent && state === 'loading') this.scheduleOnce(this.showBusy, SLOW_REQUEST_SECONDS);
  }
}

type TextOptions = With<LabelLook>;

/**
 * Creates a note with the picture of a sleeping cat, which is shown instead of requested data. `message` appears if the
 * request returns no data.
 */
export function answerNote(message: string, options: TextOptions = {}) {
  const look = lookOf(options);
  return createNote(options, {
    empty: emptyNote(message, { hidden: true, ...look }),
    busy: emptyNote('加载中...', { hidden: true, ...look }),
    lost: group(
      { hidden: true },
      {
        cat: emptyNote('您的数据迷路了，赶快重新试试吧~', { at: [0, 40], ...look }),
        again: btn('重试', { at: [0, -130], size: [200, 64] }),
      },
    ),
  });
}

/** Like `answerNote`, but without the picture of the cat, for narrow places. */
export function narrowNote(message: string, options: TextOptions = {}) {
  const look = lookOf(options);
  return createNote(options, {
    empty: text(message, { hidden: true, ...look }),
    busy: text('加载中...', { hidden: true, ...look }),
    lost: group(
      { hidden: true },
      {
        words: text('加载失败', { at: [0, 34], ...look }),
        again: btn('重试', { at: [0, -26], size: [136, 52] }),
      },
    ),
  });
}

/** Creates a note from its three messages. The button "again" in `lost` requests the data again. */
function createNote(
  place: NodeProps,
  parts: Record<'empty' | 'busy' | 'lost', Element<any>>,
): Element<'AnswerNote' | 'UITransform'> {
  return element<'AnswerNote'>(place, (node) => {
    const note = node.addComponent(AnswerNote);
    for (const [name, part] of Object.entries(parts)) buildNode(part, name, node);

    const retryButton = node.child('lost')!.child('again')!;
    UIEventListener.Get(retryButton).Click(() => {
      note.showState('loading', 0);
      note.retried.emit();
    });
  });
}
