import { Component } from 'react';
import { connect } from 'react-redux';
import type { Supporter } from '@/api/projectBasics';
import { checkDeadline, type RectificationData, type ResponsiblePerson } from '@/bills/create/checks';
import { findById } from '@/bills/create/places';
import { RectificationRows } from '@/bills/create/RectificationRows';
import { ResponsiblePersonRow } from '@/bills/create/ResponsiblePersonRow';
import type { Id } from '@/core/billTypes';
import type { MeasurementInfo } from '@/core/measurementTypes';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { FormPage } from '@/forms/FormPage';
import { AppTheme } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { getSupporters } from '@/services/qualityService';
import { BarItems } from '@/ui/bars/BarItems';
import { LoadErrorView } from '@/ui/lists/listParts';
import { ActionSheetSelectRow } from '@/ui/rows/ActionSheetSelectRow';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { LoadingView } from '@/ui/states/LoadingView';
import { findWork, type MeasurementState } from '../measurementSlices';
import { describeMissing } from '../setup/measurementBuilders';
import { saveInspection } from './measurementDetailActions';
import type { Rectification } from './measurementRecords';

interface Route {
  name: string;
  params: { work: string };
}

interface Props {
  navigation: Navigation;
  route: Route;
  info: MeasurementInfo;
  saveInspection(navigation: Navigation, key: string, rectification: Rectification | null): void;
}

interface Choices {
  data: RectificationData;
  unitId?: Id | null;
  person: ResponsiblePerson;
}

interface State extends Choices {
  /** Null until they are loaded. */
  units: Supporter[] | null;
  hasFailed: boolean;
}

const openChoices = (info: MeasurementInfo): Choices => ({
  data: { needRectification: true, date: Math.max(Number(info.lastRectificationDate) || 0, Date.now()) },
  unitId: info.constructionCompanyId as Id | null,
  person: {
    userId: (info.responsibleUserId as Id | null) ?? undefined,
    name: info.responsibleUserName as string,
    title: info.responsibleUserTitle as string,
  },
});

/** Who has to rectify what has failed, and until when. */
class MeasurementResultView extends Component<Props, State> {
  state: State = { ...openChoices(this.props.info), units: null, hasFailed: false };
  private hasChanged = false;
  private isGone = false;

  componentDidMount() {
    const { navigation } = this.props;
    navigation.setOptions({
      headerRight: () => (
        <BarItems>
          <BarItems.RightBarItem
            text="保存"
            textStyle={{ fontWeight: '600', color: AppTheme.primaryColor }}
            onPress={this.save}
          />
        </BarItems>
      ),
    });
    this.load();
  }

  componentWillUnmount() {
    this.isGone = true;
  }

  private load = async () => {
    this.setState({ hasFailed: false });
    const units = await getSupporters(storage.loadProject()).catch(() => null);
    if (this.isGone) return;
    if (!units) return this.setState({ hasFailed: true });
    // Mostly there is only one.
    this.setState(({ unitId }) => ({ units, unitId: unitId ?? units[0]?.id }));
  };

  private choose = (changes: Partial<Choices>) => {
    this.hasChanged = true;
    this.setState(changes as Choices);
  };

  private findFault(): string | null {
    const { data, person, unitId } = this.state;
    if (!data.needRectification) return null;
    const missing = [!data.date && '整改时间', !unitId && '责任单位', !person.userId && '责任人'].filter(
      part => !!part,
    ) as string[];
    return missing.length > 0 ? describeMissing(missing) : checkDeadline(data.date);
  }

  private save = () => {
    const fault = this.findFault();
    if (fault) return Toast.info(fault);
    const { navigation, route, saveInspection: save } = this.props;
    const { data, person, units, unitId } = this.state;
    const rectification = data.needRectification && {
      lastRectificationDate: Number(data.date),
      constructionCompanyId: unitId,
      constructionCompanyName: findById(units ?? [], unitId)?.name,
      responsibleUserId: person.userId,
      responsibleUserName: person.name,
      responsibleUserTitle: person.title,
    };
    save(navigation, route.params.work, rectification || null);
  };

  render() {
    const { data, person, units, unitId, hasFailed } = this.state;
    if (hasFailed) return <LoadErrorView text="获取责任单位失败" onPress={this.load} />;
    if (!units) return <LoadingView />;
    const unit = findById(units, unitId);
    return (
      <FormPage hasInput={this.hasChanged}>
        <RectificationRows
          data={data}
          isAlwaysNeeded={false}
          DegreeRow={undefined}
          onChange={changes => this.choose({ data: { ...data, ...changes } })}
        />
        {data.needRectification && (
          <KLVListRow>
            <ActionSheetSelectRow
              title="责任单位"
              initial
              showRequired
              dataList={units}
              selectIndex={unit ? units.indexOf(unit) : -1}
              selectCallback={chosen => this.choose({ unitId: chosen?.id, person: {} })}
            />
            <ResponsiblePersonRow
              unitId={unit?.coperationId}
              value={person}
              onChange={chosen => this.choose({ person: chosen })}
            />
          </KLVListRow>
        )}
      </FormPage>
    );
  }
}

const mapState = (state: MeasurementState, { route }: { route: Route }) => ({
  info: findWork(state, route.params.work)?.info ?? {},
});

export const MeasurementResultPage = Object.assign(
  connect(mapState, { saveInspection })(MeasurementResultView),
  { navigationOptions: { title: '整改信息' } },
);
