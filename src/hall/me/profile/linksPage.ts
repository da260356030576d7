import { AppConfig } from '../../../core/config/AppConfig.ts';
import type { Node } from '../../../engine/Node.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { grid } from '../../../ui/kit/elements/rows.ts';
import { openPage } from '../../start/openPage.ts';
import { showHelp } from '../../widgets/showHelp.ts';
import type { Page } from './Page.ts';

/** Some distribution channels have their own versions of these texts. */
const PRIVACY_HELP_IDS: Record<number, number | undefined> = { 201: 2003, 202: 2003, 207: 2008, 203: 2007, 209: 2007 };
const SHARED_DATA_HELP_IDS: Record<number, number | undefined> = { 201: 5004, 205: 5005 };

const LINKS: readonly (readonly [label: string, open: () => void])[] = [
  ['用户协议', () => showHelp(2005)],
  ['隐私政策', () => showHelp(PRIVACY_HELP_IDS[AppConfig.channelId] ?? 2006)],
  ['游戏条款', () => showHelp(2004)],
  ['个人信息收集清单', () => showHelp(5002)],
  ['第三方共享清单', () => showHelp(SHARED_DATA_HELP_IDS[AppConfig.channelId] ?? 5001)],
  ['个人信息管理', () => void showForm('uiUserInfoManagement')],
  ['隐私权限管理', () => void showForm('uiPrivacyManagement')],
  ['备案信息查询', () => openPage(AppConfig.FILING_URL)],
];

export const linksPage = grid(
  { at: [0, 60], size: [640, 380], gap: 24, hidden: true },
  Object.fromEntries(
    LINKS.map(([label], index) => [`link${index}`, btn(label, { size: [300, 72], color: 'paper', fontSize: 26 })]),
  ),
);

/** Links to the agreements and policies, and to the data and permissions that players can manage. */
export class LinksPage implements Page {
  constructor(readonly node: Node) {
    for (const [index, [, open]] of LINKS.entries()) UIEventListener.Get(node.child(`link${index}`)!).Click(open);
  }

  show(): void {}
}
