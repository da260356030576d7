/*
 * Lets the player browse tournaments on two levels in the same window: the categories, then the
 * tournaments of one of them. The level is not stored here but in `hub.matchManager.CurTagId`,
 * where 0 stands for the categories. Opening, going back, retrying and server events all end in
 * `refresh`, which reads that id, loads the matching data and passes it to `fill`. Since several
 * loads can overlap, each step after an `await` first asks `isCurrent` whether its result may
 * still be shown.
 */
import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import { isPush } from '../../../core/wire/pushes.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import type { ListedMatch } from '../../../services/match/enrolment.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { leaveScreen } from '../../../ui/forms/screens.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { answerNote } from '../../../ui/kit/elements/answerNote.ts';
import { group, screen, text, title } from '../../../ui/kit/elements/basic.ts';
import { backBtn, btn, roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { repeat } from '../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import type { Element } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import type { ListView } from '../../../ui/list/ListView.ts';
import { slideIn } from '../../main/edges.ts';
import { hallBg } from '../../widgets/HallBgComp.ts';
import { CARD_SIZE, showTag, strongTextStyle, type Tag, tagCard } from './cards.ts';
import { MatchListItem, matchCard } from './MatchListItem.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    MatchMainWindow: MatchMainWindow;
  }
}

declare module '../../../core/events/Events.ts' {
  interface Events {
    on_match_to_hall: [];
  }
}

/** Maximum number of cards shown next to each other. More cards are shown in a scrolling list. */
const MAX_IN_ROW = 4;
/** Passed to `refresh` as the maximum age of stored tournaments, so that all of them are fetched again. */
const FETCH_ALL = 0;
const CARD_GAP = 36;
const BAR_HEIGHT = 96;

/**
 * Derived from the manager's method, so that the type follows its first parameter without being
 * declared twice.
 */
type ListedCategory = NonNullable<Parameters<typeof hub.matchManager.getAllMatchListInfo>[0]>;

const cardList = (item: Element<any, any>) =>
  list({
    at: [0, -30],
    size: [1280, CARD_SIZE[1] + 60],
    edge: { left: 0, right: 0 },
    horizontal: true,
    item,
    gap: 20,
    margin: [35, 30, 35, 30],
  });

const layout = screen({
  ground: hallBg,
  'tagRow@': autoLayout({ at: [0, -30], layout: { spacingX: CARD_GAP } }, {}),
  'matchRow@': autoLayout({ at: [0, -30], layout: { spacingX: CARD_GAP } }, {}),
  'tagList@ListView': cardList(tagCard),
  'matchList@ListView': cardList(matchCard),
  'note@AnswerNote': answerNote('暂时没有比赛', { at: [0, -30], fontSize: 28, ...strongTextStyle }),
  'top@': group(
    { size: [1280, BAR_HEIGHT], edge: { left: 0, right: 0, top: 0 } },
    {
      'topLeft@': group(
        { size: [600, BAR_HEIGHT], edge: { left: 0 } },
        {
          'btnClose@': backBtn({ at: [-250, 0] }),
          heading: title('比赛', { at: [-200, 0], anchor: [0, 0.5], fontSize: 40 }),
          'txt_tagname@Label': text('', {
            at: [-96, -2],
            anchor: [0, 0.5],
            fontSize: 28,
            weight: 700,
            color: INK.cream,
            outline: '#2A1440',
            outlineWidth: 5,
          }),
        },
      ),
      'btn_code@': btn('主播赛', { at: [340, 0], size: [150, 56], color: 'jade', edge: { right: 200 } }),
      'btn_detial@': roundBtn('art://menu-records', { at: [500, 0], size: [62, 62], edge: { right: 110 } }),
      'btn_mail@': roundBtn('art://menu-mail', { at: [580, 0], size: [62, 62], edge: { right: 28 } }),
    },
  ),
});

/** Main window of the tournaments. It shows either the categories or the tournaments of one category. */
@window('hall_match://MatchMainWindow', layout)
export class MatchMainWindow extends formOf(layout) {
  /**
   * True once `fill` has run, even for an empty list, and false again after `clear`. `showFailure`
   * uses it to keep existing cards when a refresh in the background fails.
   */
  private hasContent = false;

  override init(node: Node): void {
    super.init(node);
    this.note.retried.on(() => void this.refresh(FETCH_ALL));
    UIEventListener.Get(this.btnClose).Click(() => this.back(), AudioName.btnclose);
    UIEventListener.Get(this.btn_mail).Click(() => {
      showForm('UiHallMail', 'MatchMainWindow');
    });
    UIEventListener.Get(this.btn_detial).Click(() => {
      showForm('MatchRecordWindow');
    });
    UIEventListener.Get(this.btn_code).Click(() => {
      showForm('MatchAnchorCompetitionDialog');
    });
  }

  override reload(): void {
    this.clear();
    // The name is kept in the manager together with the id, so a reopened window shows the heading
    // of the category that `refresh` is about to load.
    this.txt_tagname.text = hub.matchManager.CurTagName;
  }

  override renew(): void {
    void this.refresh(FETCH_ALL);
  }

  /** Loads the content, while the bar at the top slides in. */
  override onPlayShowEnd(): void {
    slideIn([{ group: this.top, fromY: 300 }]);
    void this.refresh();
  }

  private back(): void {
    // The back button has two meanings: inside a category it returns to the categories, and only
    // from there does it leave the screen.
    const showsCategory = hub.matchManager.CurTagId !== 0;
    if (showsCategory) this.openCategory({ tag_id: 0, tag_name: '' });
    else leaveScreen(this, EventName.on_match_to_hall);
  }

  /** Shows the tournaments of a category. With id 0, it shows the categories. */
  private openCategory({ tag_id, tag_name }: Pick<Tag, 'tag_id' | 'tag_name'>): void {
    // The id has to be set before `refresh` is called, because `refresh` takes no category and
    // reads it from the manager.
    hub.matchManager.CurTagId = tag_id;
    hub.matchManager.CurTagName = tag_name;
    this.txt_tagname.text = tag_name;
    this.clear();
    void this.refresh();
  }

  @listen_method([EventName.MATCH_REFRESH_MATCHMAIN, EventName.MATCH_REFRESH_MATCHLIST, EventName.MATCH_REDATA])
  onChange(): void {
    void this.refresh(FETCH_ALL);
  }

  @listen_method(EventName.on_deal_hallmsg)
  onPush(id: number, push: unknown): void {
    // While the categories are shown, `CurTagId` is 0, so a push about any other id is ignored.
    // Inside category 3, only a push with `tag_id` 3 triggers a new load.
    const isShown = isPush(Hall.tournamentListChanged, id, push) && push.tag_id === hub.matchManager.CurTagId;
    if (isShown && hub.scenceManager.isInHall()) void this.refresh(FETCH_ALL);
  }

  /**
   * Hides both the rows and the lists, since the next content may need the other kind of
   * container. It also puts the note into its loading state, so callers must follow it with `fill`
   * or a new `refresh`.
   */
  private clear(): void {
    for (const card of this.tagRow.children) card.active = false;
    for (const card of this.matchRow.children) card.active = false;
    this.tagList.node.active = false;
    this.matchList.node.active = false;
    this.note.showState('loading', 0);
    this.hasContent = false;
  }

  /**
   * Loads the categories, or the tournaments of the selected one. Stored tournaments are used again unless they are
   * older than `maxAgeSeconds`.
   */
  private async refresh(maxAgeSeconds?: number): Promise<void> {
    // Events can arrive while the window is hidden, and nothing is requested then.
    if (!this.node.active) return;

    const isSameRequest = this.trackOpening('tournaments');
    // Responses are also ignored once the connection has dropped, because entries that failed to load would look as if
    // they didn't exist. Everything is requested again after the login.
    const isCurrent = () => isSameRequest() && globalData.loginState;

    const response = await hub.matchService.getMatchList_new();
    if (!isCurrent()) return;
    if (!response) return this.showFailure();

    const categories = response.match_tag_list ?? [];
    // Read after the response has arrived, so it is the selection at that moment which decides
    // between the two branches.
    const { CurTagId: selectedId } = hub.matchManager;
    const isCategorySelected = !!selectedId;
    if (!isCategorySelected) {
      const categoryIds = categories.map(({ tag_id }) => tag_id);
      await this.loadTags(categoryIds, isCurrent);
      return;
    }

    // If an id occurs twice, the last entry wins. A category that is no longer in the response
    // becomes null, which is passed on to `getAllMatchListInfo`.
    const category = categories.findLast(({ tag_id }) => tag_id === selectedId) ?? null;
    await this.loadMatches(category, isCurrent, maxAgeSeconds);
  }

  private async loadTags(tagIds: readonly number[], isCurrent: () => boolean): Promise<void> {
    // Each request catches its own error. Otherwise a single rejected one would make `Promise.all`
    // reject and discard the categories that did load.
    const requests = tagIds.map((id) => hub.matchService.getTagInfoByTagID_new(id).catch(() => null));
    const responses = await Promise.all(requests);
    if (!isCurrent()) return;

    const loadedTags = responses.filter((tag) => tag !== null);
    // Failure is reported only if nothing loaded: with five ids and one failed request, four cards
    // appear. With no ids at all, nothing has failed, and the window shows an empty result.
    const hasFailed = tagIds.length > 0 && !loadedTags.length;
    if (hasFailed) this.showFailure();
    else this.showTags(loadedTags);
  }

  private async loadMatches(
    category: ListedCategory | null,
    isCurrent: () => boolean,
    maxAgeSeconds?: number,
  ): Promise<void> {
    const matches = await hub.matchManager.getAllMatchListInfo(category, maxAgeSeconds);
    if (!isCurrent()) return;

    // An empty array is truthy and counts as a successful load without tournaments. Only a missing
    // result is treated as a failure.
    if (matches) this.showMatches(matches);
    else this.showFailure();
  }

  /** Reports a failed request, unless the window already shows something. */
  private showFailure(): void {
    if (!this.hasContent) this.note.showState('failed', 0);
  }

  private showTags(tags: Tag[]): void {
    this.clear();
    this.fill(this.tagRow, this.tagList, tagCard, tags, (node, tag) =>
      showTag(node, tag, () => this.openCategory(tag)),
    );
  }

  private showMatches(matches: ListedMatch[]): void {
    // Called only now that the new data is there, so the old cards stay visible during a refresh.
    // `fill` must follow directly, because it ends the loading state.
    this.clear();
    this.fill(this.matchRow, this.matchList, matchCard, matches, (node, { templateinfo }) =>
      node.component(MatchListItem)!.setData(templateinfo),
    );
  }

  /**
   * Shows a card for each item: a few cards in the row, and more of them in the scrolling list. `showItem` fills a card.
   */
  private fill<Item>(
    row: Node,
    listView: ListView,
    cardLayout: Element<any, any>,
    items: Item[],
    showItem: (card: Node, item: Item) => void,
  ): void {
    this.hasContent = true;
    // The number of items goes along, so that the note can tell an empty result from a filled one.
    this.note.showState('loaded', items.length);

    // Four items still go into the row, and the fifth moves all of them to the scrolling list.
    const fitsIntoRow = items.length <= MAX_IN_ROW;
    if (fitsIntoRow) {
      repeat(row, cardLayout, items, showItem);
      return;
    }

    // `clear` has switched off the list's node itself, but only the children of the row, so just
    // the list has to be switched on again.
    listView.node.active = true;
    listView.show(hub.matchManager.CurTagId, items, showItem);
  }
}
