import './covers.ts';
import './uiAdvanceGuide.ts';
import './uiGuide.ts';
import './uiGuidePic.ts';
import './uiGuidelTip.ts';
