import { hub } from '../../hub.ts';
import { UiFrmBase } from './UiFrmBase.ts';

/** The forms of the scene, with the lowest first. Forms inside others aren't included. */
export const sceneForms = (): UiFrmBase[] =>
  hub.uiManager.uiRoot.children.flatMap((node) => node.component(UiFrmBase) ?? []);

export const shownForms = (): UiFrmBase[] => sceneForms().filter(({ node }) => node.active);
