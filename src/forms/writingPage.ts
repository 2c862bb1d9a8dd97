import type { ComponentType } from 'react';
import { connect } from 'react-redux';
import type { Navigation } from '@/core/Navigation';
import type { Page } from '@/core/storage';
import { type UpdateDataState, updateData } from '@/core/updateData';
import { type Write, write } from './write';

/** What a page gets that sends changes; its route's parameters are its own affair. */
export interface WritingPageProps<Params = undefined> {
  navigation: Navigation;
  route: { name: string; params: Params };
  write: Write;
  /** For a page that learns that others have changed what lists below it show. */
  updateData(): void;
}

/** Drawn again after each write: one that has failed can decide what the form shows. */
const mapState = ({ updateData: state }: { updateData?: UpdateDataState }) => ({
  updateIndex: state?.updateIndex,
});

export const writingPage = <Params>(
  page: ComponentType<WritingPageProps<Params>>,
  navigationOptions: object | ((props: WritingPageProps<Params>) => object),
): Page =>
  Object.assign(connect(mapState, { write, updateData })(page as ComponentType<WritingPageProps>), {
    navigationOptions,
  });
