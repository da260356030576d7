import './rulePictures.ts';
import './RulePages.ts';
import './UiHallRule.ts';
