// The least that an app on our libraries can cost to start.
import 'vant/es/field/style/index'
import { Field } from 'vant'
import { createApp, h } from 'vue'

createApp(() => h(Field, { name: 'username', label: '账号' })).mount('#app')
