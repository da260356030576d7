/*
 * Builds a grid of labelled buttons and gives each one an action that opens a help text, a window
 * or a web address. One table supplies both the labels of the grid and the click handlers, and the
 * two are matched by position. The node passed to the page must therefore have been built from the
 * grid exported here.
 */
import { AppConfig } from '../../../core/config/AppConfig.ts';
import type { Node } from '../../../engine/Node.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { grid } from '../../../ui/kit/elements/rows.ts';
import { openPage } from '../../start/openPage.ts';
import { showHelp } from '../../widgets/showHelp.ts';
import type { Page } from './Page.ts';

/** Help texts by `channelId`, because some distribution channels have their own versions. */
const PRIVACY_HELP_IDS: Record<number, number | undefined> = { 201: 2003, 202: 2003, 207: 2008, 203: 2007, 209: 2007 };
/**
 * Channels not listed fall back to the general text. For example, 202 has its own privacy text,
 * 2003, but gets 5001 here.
 */
const SHARED_DATA_HELP_IDS: Record<number, number | undefined> = { 201: 5004, 205: 5005 };

/**
 * Labels must be unique, because they become the keys of the grid's children. A duplicate would
 * drop one button and shift the actions of those after it. The channel is read on each click, not
 * on loading.
 */
const LINKS: readonly { label: string; open: () => void }[] = [
  { label: '用户协议', open: () => showHelp(2005) },
  { label: '隐私政策', open: () => showHelp(PRIVACY_HELP_IDS[AppConfig.channelId] ?? 2006) },
  { label: '免责条款', open: () => showHelp(2004) },
  { label: '个人信息收集清单', open: () => showHelp(5002) },
  { label: '第三方共享清单', open: () => showHelp(SHARED_DATA_HELP_IDS[AppConfig.channelId] ?? 5001) },
  { label: '个人信息管理', open: () => showForm('uiUserInfoManagement') },
  { label: '隐私权限管理', open: () => showForm('uiPrivacyManagement') },
  { label: '备案信息查询', open: () => openPage(AppConfig.FILING_URL) },
];

export const linksPage = grid(
  { at: [0, 60], size: [640, 380], gap: 24, hidden: true },
  Object.fromEntries(LINKS.map(({ label }) => [label, btn(label, { size: [300, 72], color: 'paper', fontSize: 26 })])),
);

/** Links to the agreements and policies, and to the data and permissions that players can manage. */
export class LinksPage implements Page {
  constructor(readonly node: Node) {
    // A child without an entry in `LINKS` would throw here, because the assertion only silences
    // the type checker.
    for (const [index, button] of node.children.entries()) UIEventListener.Get(button).Click(LINKS[index]!.open);
  }

  show(): void {}
}
