import { Component } from '../../../engine/Component.ts';
import { named } from '../../../engine/registry.ts';
import { Signal } from '../../../engine/Signal.ts';
import type { LabelLook } from '../../../engine/widgets/Label.ts';
import { UIEventListener } from '../../click/UIEventListener.ts';
import { type Element, make } from '../layout.ts';
import { element, group, lookOf, type With } from './basic.ts';
import { btn } from './buttons.ts';
import { emptyNote } from './emptyNote.ts';

declare module '../layout.ts' {
  interface Kinds {
    AnswerNote: AnswerNote;
  }
}

/** Seconds after which an answer takes long. */
const CALM = 0.5;

/** Stands where things are shown that were asked for: says that there are none, that no answer came, or that it takes long. */
@named('AnswerNote')
export class AnswerNote extends Component {
  /** The player wants it to be asked once more. */
  readonly again = new Signal();
  private readonly showBusy = () => {
    this.node.child('busy')!.active = true;
  };

  /** Says nothing while something is shown, be it from before. Without `isAnswered` the answer is awaited. */
  tell(count: number, isAnswered?: boolean): void {
    this.node.child('empty')!.active = !count && isAnswered === true;
    this.node.child('lost')!.active = !count && isAnswered === false;
    this.node.child('busy')!.active = false;
    this.unschedule(this.showBusy);
    if (!count && isAnswered === undefined) this.scheduleOnce(this.showBusy, CALM);
  }
}

/** `words` say that there is nothing. */
export function answerNote(words: string, options: With<LabelLook> = {}): Element<'AnswerNote' | 'UITransform'> {
  return element<'AnswerNote'>(options, (node) => {
    const note = node.addComponent(AnswerNote);
    const look = lookOf(options);
    make(emptyNote(words, { hidden: true, ...look }), 'empty', node);
    make(emptyNote('加载中...', { hidden: true, ...look }), 'busy', node);
    const lost = make(
      group(
        { hidden: true },
        {
          cat: emptyNote('您的数据迷路了，赶快重新试试吧~', { at: [0, 40], ...look }),
          again: btn('重试', { at: [0, -130], size: [200, 64] }),
        },
      ),
      'lost',
      node,
    );
    UIEventListener.Get(lost.child('again')!).Click(() => {
      note.tell(0);
      note.again.emit();
    });
  });
}
