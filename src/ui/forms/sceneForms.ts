import { hub } from '../../hub.ts';
import { UiFrmBase } from './UiFrmBase.ts';

/** The lowest first. Those within others are not among them. */
export const sceneForms = (): UiFrmBase[] =>
  hub.uiManager.uiRoot.children.flatMap((node) => node.component(UiFrmBase) ?? []);

export const shownForms = (): UiFrmBase[] => sceneForms().filter(({ node }) => node.active);
