/*
 * Maps the names of the info pages to functions returning their components.
 */
import { AboutPage } from './AboutPage';
import { FeedbackPage } from './FeedbackPage';
import { H5Page } from './H5Page';

export const infoPages = {
  AboutPage: () => AboutPage,
  FeedbackPage: () => FeedbackPage,
  H5Page: () => H5Page,
};
