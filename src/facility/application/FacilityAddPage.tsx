import { Component } from 'react';
import { Keyboard, StyleSheet } from 'react-native';
import { newFacility } from '@/api/facility';
import { storage } from '@/core/storage';
import { Attempt } from '@/forms/Attempt';
import { FormPage } from '@/forms/FormPage';
import { LeaveGuard } from '@/forms/LeaveGuard';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { AppTheme } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { requireNetwork } from '@/services/requireNetwork';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { InputListRow } from '@/ui/rows/InputListRow';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { SelectRow } from '@/ui/rows/SelectRow';
import type { FacilityNameEntry, NameRequest } from './FacilityNameEntry';
import type { FacilityCategory } from './facilityNames';

interface NewName extends Record<'code' | 'name' | 'specification' | 'modelNum' | 'unit', string> {
  category?: FacilityCategory;
}

const ROWS = [
  { name: 'code', title: '材设编码', isRequired: true },
  { name: 'name', title: '材设名称', isRequired: true },
  { name: 'specification', title: '规格' },
  { name: 'modelNum', title: '型号' },
  { name: 'unit', title: '计量单位', isRequired: true },
] as const;

const checkparams = (entry: NewName): string | undefined => {
  if (!entry.category) return '请选择材设类型';
  const missing = ROWS.find(row => 'isRequired' in row && !entry[row.name]);
  return missing && `请填写${missing.title}`;
};

const save = async ({ category, ...texts }: NewName, attempt: Attempt): Promise<FacilityNameEntry> => {
  await requireNetwork();
  const { grandParent = '', id: categoryId } = category ?? {};
  const props = { ...texts, category: grandParent, categoryId };
  const { data } = await newFacility(props, attempt.keyFor(props));
  if (!data?.id) throw new Error('新建材设,返回值为空');
  return { ...props, id: data.id, grandParent };
};

/** Adds a name to the dictionary and takes it for the application. */
class FacilityAddView extends Component<WritingPageProps<NameRequest>, NewName> {
  state: NewName = { code: '', name: '', specification: '', modelNum: '', unit: '' };
  private attempt = new Attempt();

  private chooseCategory = () => {
    const callback = (category: FacilityCategory) => this.setState({ category });
    storage.pushNext(this.props.navigation, 'FacilityTypePage', { callback });
  };

  private submit = () => {
    const { navigation, route, write } = this.props;
    const fault = checkparams(this.state);
    Keyboard.dismiss();
    if (fault) return Toast.info(fault);
    write({
      failure: '新建材设失败',
      send: () => save(this.state, this.attempt),
      onDone: entry => {
        route.params.callback(entry);
        if (navigation.isFocused()) storage.pop(navigation, 2);
      },
    });
  };

  render() {
    const { navigation, route } = this.props;
    return (
      <FormPage>
        <LeaveGuard
          navigation={navigation}
          routeName={route.name}
          hasInput={Object.values(this.state).some(value => !!value)}
        />
        <KLVListRow>
          <SelectRow
            title="材设类型"
            content={this.state.category?.name}
            placeholder="必填项"
            bottomSeparator="indent"
            onPress={this.chooseCategory}
          />
          {ROWS.map(({ name, title, ...row }) => (
            <InputListRow
              key={name}
              title={title}
              placeholder={'isRequired' in row ? '必填项' : ''}
              bottomSeparator={name === 'unit' ? 'none' : 'indent'}
              onChangeText={text => this.setState({ [name]: text } as Pick<NewName, 'name'>)}
            />
          ))}
        </KLVListRow>
        <ButtonView text="保存并使用" style={styles.button} onClick={this.submit} />
      </FormPage>
    );
  }
}

export const FacilityAddPage = writingPage(FacilityAddView, { title: '新建材设名称', gestureEnabled: false });

const styles = StyleSheet.create({
  button: { marginTop: 16, marginHorizontal: AppTheme.pageMargin },
});
