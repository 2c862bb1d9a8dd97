import { Text, View } from 'react-native';

export const LoginPage = () => (
  <View>
    <Text>用户登录</Text>
  </View>
);
