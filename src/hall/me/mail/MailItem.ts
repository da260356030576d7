/*
 * Draws the rows of the mail list and reports taps on them. The adapter hands each node's entry to
 * a row component, which writes the texts and switches the icons, cards and red dot on or off. A
 * tap only sends an event with the entry. The highlight is read from
 * `hub.mailManager.currentMailId`, so a new selection shows only once the list updates its rows
 * again.
 */
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { formatDate } from '../../../core/tools/times.ts';
import type { MailEntry } from '../../../core/wire/hall/mails.ts';
import { Component } from '../../../engine/Component.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { image, text } from '../../../ui/kit/elements/basic.ts';
import { dot } from '../../../ui/kit/elements/marks.ts';
import { rowCard } from '../../../ui/kit/elements/surfaces.ts';
import { type FieldsOf, fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { AbsAdapter } from '../../../ui/list/AbsAdapter.ts';
import { MailState } from './MailService.ts';
import { fillPlaceholders } from './mailTexts.ts';

declare module '../../../core/events/Events.ts' {
  interface Events {
    /**
     * Sent on each tap on a row, even if its mail is already selected, so a mail that failed to
     * load can be tapped again.
     */
    on_mail_selectChange: [entry: MailEntry];
  }
}

const SIZE = [384, 78] as const;
/**
 * Used for the usual and the selected title, so that both lie in the same place. The text starts
 * at -106 and is cut after 250, at 144, which leaves room for the red dot at 164.
 */
const titleStyle = {
  at: [-106, 14],
  anchor: [0, 0.5],
  size: [250, 36],
  align: 'left',
  fit: 'cut',
  weight: 700,
  fontSize: 24,
} as const;
const dateStyle = { at: [-106, -16], anchor: [0, 0.5], fontSize: 20, color: INK.second } as const;

/**
 * The two icons share one position, so `setData` must show exactly one of them.
 */
export const mailRow = rowCard(
  { size: SIZE },
  {
    'readNode@': rowCard({ size: SIZE, state: 'read' }, {}),
    'title@Label': text('', titleStyle),
    'time@Label': text('', dateStyle),
    'selectNode@': rowCard(
      { size: SIZE, state: 'chosen' },
      { 'select_title@Label': text('', titleStyle), 'select_time@Label': text('', dateStyle) },
    ),
    'giftIcon@': image('art://item-gift', { at: [-150, 0], size: [48, 48] }),
    'noticeIcon@': image('art://menu-mail', { at: [-150, 0], size: [48, 48] }),
    'redPointNode@': dot({ at: [164, 0] }),
  },
);

/** A row of the mail list. */
class MailItem extends Component {
  private parts?: FieldsOf<typeof mailRow>;

  setData(entry: MailEntry): void {
    this.parts ??= fieldsOf(this.node, mailRow);

    const { parts } = this;
    this.node.name = `btn_${entry.user_mail_id}`;

    // The selected row has texts of its own, which cover the usual ones.
    const title = fillPlaceholders(entry.title, entry.title_replace);
    // `send_time` is in seconds, the date function gets milliseconds.
    const date = formatDate('yyyy-MM-dd', entry.send_time * 1000);
    parts.title.text = title;
    parts.select_title.text = title;
    parts.time.text = date;
    parts.select_time.text = date;
    parts.selectNode.active = entry.user_mail_id === hub.mailManager.currentMailId;

    // `MailManager` sets `prop_state` to 0 when a mail is done. A read mail with a gift (state 1,
    // `prop_state` 1) has the gift icon and the dot; after the claim (2 and 0) it has the mail
    // icon, the read card and no dot.
    const hasUnclaimedItems = entry.prop_state === 1;
    parts.readNode.active = entry.state === MailState.DONE;
    parts.giftIcon.active = hasUnclaimedItems;
    parts.noticeIcon.active = !hasUnclaimedItems;
    parts.redPointNode.active = hasUnclaimedItems || entry.state === MailState.UNREAD;

    // The handler holds this entry, so it has to be set again whenever the row gets another one.
    const select = () => eventMananger.sendEvent(EventName.on_mail_selectChange, entry);
    UIEventListener.Get(this.node).Click(select, AudioName.btnclose);
  }
}

export class MailListAdapter extends AbsAdapter<MailEntry> {
  updateView(node: Node, _index: number, entry: MailEntry): void {
    node.ensureComponent(MailItem).setData(entry);
  }
}
