/*
 * Loads one form by the id in the route and shows its header with a card for each procedure.
 * fetchData feeds Loaded, which draws the form through renderForm and passes it to showState, so
 * that the bar follows the state just read. A state in the route's item merely colours the bar
 * until then.
 */
import { useIsFocused } from '@react-navigation/native';
import { Component } from 'react';
import { StatusBar } from 'react-native';
import type { Id } from '@/core/billTypes';
import type { InspectionForm } from '@/core/inspectionFormTypes';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { describeLoadFailure } from '@/forms/describeLoadFailure';
import { wordsOn } from '@/framework/AppTheme';
import { getInspectionFormDetail } from '@/services/inspectionFormService';
import { isInspectionFormRecord } from '@/services/rights';
import { BarItems } from '@/ui/bars/BarItems';
import { Loaded, type PullControl } from '@/ui/states/Loaded';
import { FORM_NAME } from './formName';
import { InspectionFormDetailHeader, toFormColor } from './InspectionFormDetailHeader';
import { ProcedureCard } from './ProcedureCard';
import { ProcedureSteps } from './ProcedureSteps';
import { toProcedureName } from './procedures';

interface Props {
  navigation: Navigation;
  route: { params: { item: Pick<InspectionForm, 'id'> & Partial<InspectionForm> } };
}

/** The bar has the colour of the form's state. */
const headerOptions = (navigation: Navigation, state: InspectionForm['state'] = 'todo') => {
  const color = toFormColor({ state });
  return {
    headerTintColor: wordsOn(color),
    headerStyle: { backgroundColor: color, elevation: 0, shadowOpacity: 0, borderBottomWidth: 0 },
    headerLeft: () => <BarItems navigation={navigation} color={wordsOn(color)} />,
  };
};

/**
 * A page covered by another one stays mounted, so without the focus check it would go on setting
 * the light status bar for the page above it.
 */
const BrightStatusBar = () => useIsFocused() && <StatusBar barStyle="light-content" />;

/** One form: where it checks, and how far its procedures are. */
export class InspectionFormDetailPage extends Component<Props> {
  static navigationOptions = ({ navigation, route }: Props) => ({
    title: FORM_NAME,
    ...headerOptions(navigation, route.params.item.state),
  });

  private get formId(): Id {
    return this.props.route.params.item.id;
  }

  /**
   * The project is read at each fetch. An answer without data gives undefined.
   */
  private fetchData = async () => (await getInspectionFormDetail(storage.loadProject(), this.formId))?.data;

  private showState = ({ state }: InspectionForm) => {
    const { navigation } = this.props;
    navigation.setOptions(headerOptions(navigation, state));
  };

  /**
   * Only the id goes along, as the record page loads the due procedure itself.
   */
  private check = () =>
    storage.pushNext(this.props.navigation, 'InspectionFormRecordPage', { item: { id: this.formId } });

  /** What was refused has to be decided first, or the check would be there twice. */
  private findCheck = (procedureId: Id, { nextCheckingProcedureId, isRefused }: InspectionForm) =>
    procedureId === nextCheckingProcedureId && isInspectionFormRecord() && !isRefused
      ? this.check
      : undefined;

  /**
   * A form without procedures gives no steps. A card gets an onCheck only where its id is that of
   * the due procedure, and gets undefined otherwise.
   */
  private renderForm = (form: InspectionForm, refreshControl?: PullControl) => (
    <ProcedureSteps
      refreshControl={refreshControl}
      header={<InspectionFormDetailHeader data={form} />}
      steps={(form.procedures ?? []).map((procedure, index) => ({
        key: String(procedure.procedureId),
        element: (
          <ProcedureCard
            name={toProcedureName(procedure, index)}
            procedure={procedure}
            onCheck={this.findCheck(procedure.procedureId, form)}
          />
        ),
      }))}
    />
  );

  render() {
    return (
      <>
        <BrightStatusBar />
        <Loaded
          fetchData={this.fetchData}
          describeFailure={describeLoadFailure}
          onLoaded={this.showState}
          render={this.renderForm}
        />
      </>
    );
  }
}
