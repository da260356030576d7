import './CollectionPage.ts';
import './uiActCollectionTips.ts';
import './uiActHolidayCollection.ts';
