// The least that an app on our libraries can cost to start.
import 'vant/es/field/style/index'
import { Field } from 'vant'
import { createApp } from 'vue'

createApp(Field, { name: 'username', label: '账号' }).mount('#app')
